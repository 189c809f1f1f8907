namespace Vantor.UI;

/// <summary>
/// A popup with the rewards that the player left in the last season. The server pays them when the popup opens; mystery boxes among them open after it closes.
/// </summary>
public sealed class SeasonPassOldRewardsView : Component
{
    const float Width = 680, FrontHeight = 250;

    SeasonHouseFront front = null!;
    RewardRow gifts = null!;
    ButtonUI thanksButton = null!;
    List<MysteryBoxData> boxes = [];
    bool isPaid;

    public static UIPage Build(SceneObject canvas)
    {
        var home = canvas.Child("left behind").FillParent();
        var view = home.Add<SeasonPassOldRewardsView>();
        var page = home.Dialog(CurrentSeason.Text("season_left_title"), panel =>
        {
            view.front = SeasonHouseFront.Build(panel, FrontHeight);
            SeasonCaretaker.Build(view.front.Object, "season_left_ned");
            view.gifts = RewardRow.Build(panel);
            view.thanksButton = panel.ActionButton(ButtonStyle.Buy, CurrentSeason.Text("season_left_thanks"), Close).PressOnEnter().PressOnBackKey();
        }, Width).AsPage();
        page.onEnterPage.Add(() => view.OnEnterPage().Forget());
        page.onExitPage.Add(() => view.ShowBoxes().Forget());
        return page;
    }

    static void Close() => Send(new TriggerClosePopup());

    async Task OnEnterPage()
    {
        (boxes, isPaid) = ([], false);
        thanksButton.button!.Interactable = false;
        gifts.Fill([]);
        if (CurrentSeason.Pass.oldSeason is not { } old || CurrentSeason.Settings.GetSeasonPassById(old.id) is not { } season)
        {
            CallLater(0, Close);
            return;
        }
        front.Show(season, "dark");
        var rewards = Currencies.MergeRewards(old.GetAllRewards(CurrentSeason.Settings, DataContainers.Get<RuntimePlayerSkinsScriptable>().Data));
        var answer = await SeasonPassRequests.CollectOldSeasonRewards(old.id);
        if (IsDestroyed)
            return;
        (boxes, isPaid) = (answer.Result?.mysteryboxData ?? [], true);
        gifts.Fill(rewards);
        thanksButton.button!.Interactable = true;
    }

    async Task ShowBoxes()
    {
        if (!isPaid)
            return;
        isPaid = false;
        foreach (var box in boxes)
            await box.OpenBox();
        EventManager.InstanceOrNull?.DispatchEvent(new TriggerCheckAndUpdate());
    }
}
