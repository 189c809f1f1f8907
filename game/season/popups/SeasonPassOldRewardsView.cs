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
    bool hasReceivedRewards;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("left behind").FillParent();
        var view = root.Add<SeasonPassOldRewardsView>();
        var page = root.AddDialog(CurrentSeason.GetSeasonText("season_left_title"), panel =>
        {
            view.houseFront = SeasonPassHouseFrontView.Build(panel, HouseHeight);
            SeasonPassHouseCaretakerFactory.AddCaretaker(view.houseFront.Object, "season_left_ned");
            view.rewardRow = RewardRow.Build(panel);
            view.thanksButton = panel.AddActionButton(ButtonStyle.Primary, CurrentSeason.GetSeasonText("season_left_thanks"), Close)
                .PressOnEnterKey().PressOnBackKey();
        }, PopupWidth).ConvertToPage();
        page.onEnterPage.Add(() => view.OnEnterPage().Forget());
        page.onExitPage.Add(() => view.ShowBoxes().Forget());
        return page;
    }

    static void Close() => Send(new TriggerClosePopup());

    async Task OnEnterPage()
    {
        mysteryBoxes = [];
        hasReceivedRewards = false;
        thanksButton.button!.IsInteractable = false;
        rewardRow.ShowRewards([]);
        if (CurrentSeason.PlayerPass.oldSeason is not { } oldSeason || CurrentSeason.AllSeasonsSettings.GetSeasonPassById(oldSeason.id) is not { } season)
        {
            CallLater(0, Close);
            return;
        }

        houseFront.ShowHouse(season, "dark");
        var rewards = Currencies.MergeRewards(oldSeason.GetAllRewards(CurrentSeason.AllSeasonsSettings,
            GameData.Get<RuntimePlayerSkinsScriptable>().Data));
        var response = await SeasonPassRequests.CollectOldSeasonRewards(oldSeason.id);
        if (IsDestroyed)
            return;

        mysteryBoxes = response.Result?.mysteryboxData ?? [];
        hasReceivedRewards = true;
        rewardRow.ShowRewards(rewards);
        thanksButton.button!.IsInteractable = true;
    }

    async Task ShowBoxes()
    {
        if (!hasReceivedRewards)
            return;

        hasReceivedRewards = false;
        foreach (var box in mysteryBoxes)
            await box.OpenBox();
        EventManager.InstanceOrNull?.DispatchEvent(new TriggerCheckAndUpdate());
    }
}
