namespace Vantor.UI;

/// <summary>
/// Popup for the rewards that the player earned in the last season but didn't collect. The server gives them when the popup opens. Mystery boxes among them are
/// opened when it is closed.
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
        var root = canvas.Child("left behind").FillParent();
        var view = root.Add<SeasonPassOldRewardsView>();
        var page = root.Dialog(CurrentSeason.Text("season_left_title"), panel =>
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
        if (CurrentSeason.Pass.oldSeason is not { } oldSeason || CurrentSeason.Settings.GetSeasonPassById(oldSeason.id) is not { } season)
        {
            CallLater(0, Close);
            return;
        }
        front.Show(season, "dark");
        var rewards = Currencies.MergeRewards(oldSeason.GetAllRewards(CurrentSeason.Settings, DataContainers.Get<RuntimePlayerSkinsScriptable>().Data));
        var response = await SeasonPassRequests.CollectOldSeasonRewards(oldSeason.id);
        if (IsDestroyed)
            return;
        (boxes, isPaid) = (response.Result?.mysteryboxData ?? [], true);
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
