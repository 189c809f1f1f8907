namespace Vantor.UI;

/// <summary>
/// Popup for the rewards that the player earned in the last season but didn't collect. The server gives them when the popup opens. Mystery boxes among them are
/// opened when it is closed.
/// </summary>
public sealed class SeasonPassOldRewardsView : Component
{
    const float PopupWidth = 760, HouseHeight = 250;

    SeasonPassHouseFrontView houseFront = null!;
    RewardRow rewardRow = null!;
    ButtonUI thanksButton = null!;
    List<MysteryBoxData> mysteryBoxes = [];

    /// <summary>True from the arrival of the rewards until the popup is closed.</summary>
    bool hasReceivedRewards;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("left behind").FillParent();
        var view = root.Add<SeasonPassOldRewardsView>();
        var page = root.AddDialog(CurrentSeason.GetSeasonText("season_left_title"), view.BuildContent, PopupWidth).ConvertToPage();
        page.onEnterPage.Add(() => view.OnEnterPage().Forget());
        page.onExitPage.Add(() => view.ShowBoxes().Forget());
        return page;
    }

    void BuildContent(SceneObject panel)
    {
        houseFront = SeasonPassHouseFrontView.Build(panel, HouseHeight);
        SeasonPassHouseCaretakerFactory.AddCaretaker(houseFront.Object, "season_left_ned");
        rewardRow = RewardRow.Build(panel);
        thanksButton = panel.AddActionButton(ButtonStyle.Primary, CurrentSeason.GetSeasonText("season_left_thanks"), Close)
            .PressOnEnterKey().PressOnBackKey();
    }

    static void Close() => Send(new TriggerClosePopup());

    /// <summary>Collects the rewards from the server, and shows them. The player can close the popup only after that.</summary>
    async Task OnEnterPage()
    {
        RemovePreviousRewards();

        var oldSeason = CurrentSeason.PlayerPass.oldSeason;
        var season = oldSeason is null ? null : CurrentSeason.AllSeasonsSettings.GetSeasonPassById(oldSeason.id);
        if (oldSeason is null || season is null)
        {
            // waits one frame, because the popup is still opening
            CallLater(seconds: 0, Close);
            return;
        }

        houseFront.ShowHouse(season, housePictureVariant: "dark");

        // determines the rewards before the request, because the reward for a skin changes as soon as the player owns the skin
        var playerSkins = GameData.Get<RuntimePlayerSkinsScriptable>().Data;
        var rewards = Currencies.MergeRewards(oldSeason.GetAllRewards(CurrentSeason.AllSeasonsSettings, playerSkins));

        var result = await SeasonPassRequests.CollectOldSeasonRewards(oldSeason.id);
        if (IsDestroyed)
            return;

        mysteryBoxes = result.Result?.mysteryboxData ?? [];
        hasReceivedRewards = true;
        rewardRow.ShowRewards(rewards);
        thanksButton.button!.IsInteractable = true;
    }

    /// <summary>Removes the rewards of an earlier visit, and disables the button until new rewards arrive.</summary>
    void RemovePreviousRewards()
    {
        mysteryBoxes = [];
        hasReceivedRewards = false;
        thanksButton.button!.IsInteractable = false;
        rewardRow.ShowRewards([]);
    }

    /// <summary>Opens the mystery boxes among the rewards one after the other, and then adds the other rewards to the player's balances.</summary>
    async Task ShowBoxes()
    {
        // the popup was closed without rewards, or the boxes are already being opened
        if (!hasReceivedRewards)
            return;

        hasReceivedRewards = false;
        foreach (var box in mysteryBoxes)
            await box.OpenBox();

        // applies the delayed changes of the balances, unless the game was closed in the meantime
        EventManager.InstanceOrNull?.DispatchEvent(new TriggerCheckAndUpdate());
    }
}
