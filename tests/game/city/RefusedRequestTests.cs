namespace Tests.Game.City;

/// <summary>Tests how pages react when the server refuses an action, because the player's data has changed on another device.</summary>
public sealed class RefusedRequestTests() : CityGameTest(SamplePlayerProgress.Full)
{
    /// <summary>Actions to refuse: the page, the name of the button on it, and the path of the request that the button sends.</summary>
    static readonly (string Page, string Button, string Path)[] refusedActions =
    [
        ("IN_HUB_TASKS", "box", "tasks/collect-daily-box"),
        ("IN_HUB_TASKS", "collect", "tasks/collect-daily-task"),
        ("IN_DAILY_REWARDS", "collect", "daily-reward/collect-reward"),
        ("IN_SEASON_PASS", "free", "season-pass/collect-milestone"),
        ("IN_SEASON_PASS", "collect points", "season-pass/collect-relic-points"),
        ("IN_POPUP_BUY_TICKETS", "ticket 1", "player/purchase-store-item"),
        ("IN_LEVEL_UP", "claim", "player/collect-level-reward"),
    ];

    [Fact]
    public void Refused_request_shows_an_error_and_its_button_works_again()
    {
        StartGame();
        WaitForCityAndClosePopups();
        DisableNetworthPopups();

        // no page may open by itself meanwhile
        World.Scenes.Find<QueuedPageController>()!.Enabled = false;

        foreach (var (page, buttonName, path) in refusedActions)
        {
            WaitForTask(PageRoute.OpenPageAndWaitUntilLoaded(page));
            RunSeconds(2.5f);

            // the server refuses the first two attempts
            var button = FindUsableButton(buttonName);
            RunWithRefusal(path, () => Press(button));
            RunWithRefusal(path, () => Press(button));
            AssertDataMatchesServer();

            // the third attempt isn't refused, so it must succeed
            PressAndWaitForAcceptance(button, path);
            RunSeconds(3.5f);
            ReturnToCity();
        }

        // only the page for deleting materials must close after the refusal; it shows the selected material
        Player.playerInventory.materialSelectedForDeletion = Player.playerWallet.materialsWallet.materialsData.Find(static material => material.value > 0);
        WaitForTask(PageRoute.OpenPageAndWaitUntilLoaded(DeleteMaterialView.PageName));
        RunSeconds(1);
        Press(FindUsableButton("plus"));
        RunWithRefusal("player/remove-materials", () => Press(FindUsableButton("confirm")));
        Assert.True(IsCityIdle);
    }

    /// <summary>Presses a button once, and waits until the server has accepted the request that the button sends.</summary>
    void PressAndWaitForAcceptance(Button button, string path)
    {
        var isAccepted = false;
        EventManager.Instance.AddListener<OnWebRequestCompleted>(response =>
            isAccepted |= response.isSuccess && EndpointPaths.GetPath(response.endpoint) == path);
        Press(button);
        RunUntil(() => isAccepted);
    }

    /// <summary>Closes the open page, and also the rewards that it may have opened.</summary>
    void ReturnToCity()
    {
        while (!IsCityIdle || AreRewardsShown())
        {
            GoBack();
            RunSeconds(1);
        }

        bool AreRewardsShown() => World.Scenes.FindObject("continue") is { IsActiveInHierarchy: true };
    }

    Button FindUsableButton(string name) =>
        World.Scenes.FindAll<Button>().Find(button => button.Object.Name == name && button is { IsInteractable: true, CanBeTapped: true } && HasReward(button))
        ?? throw new InvalidOperationException($"nothing called \"{name}\" answers: page {Pages.currentPage}, popup {Pages.GetCurrentPopup()}");

    /// <summary>Returns false for rooms of the season's house whose reward can't be collected. A tap there sends no request.</summary>
    static bool HasReward(Button button) => button.Object.Get<SeasonRewardCardView>() is null or { currentState: SeasonRewardCardView.State.CAN_COLLECT };
}
