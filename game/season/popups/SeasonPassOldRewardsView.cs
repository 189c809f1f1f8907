namespace Vantor.UI;

/// <summary>
/// A popup with the rewards that the player left in the last season. The server pays them when the popup opens; mystery boxes among them open after it closes.
/// </summary>
public sealed class SeasonPassOldRewardsView : Component
{
    const float Width = 680, FrontHeight = 250;

    SeasonFront front = null!;
    RewardRow gifts = null!;
    ButtonUI thanks = null!;
    List<MysteryBoxData> boxes = [];
    bool isPaid;

    public static UIPage Build(SceneObject canvas)
    {
        var home = canvas.Child("left behind").Filling();
        var view = home.Add<SeasonPassOldRewardsView>();
        var page = home.Dialog(Season.Text("season_left_title"), panel =>
        {
            view.front = SeasonFront.Build(panel, FrontHeight);
            SeasonNed.Build(view.front.Object, "season_left_ned");
            view.gifts = RewardRow.Build(panel);
            view.thanks = panel.ActionButton(Style.Buy, Season.Text("season_left_thanks"), Close).OnEnter().OnBack();
        }, Width).Page();
        page.onEnterPage.Add(() => view.OnEnterPage().Forget());
        page.onExitPage.Add(() => view.ShowBoxes().Forget());
        return page;
    }

    static void Close() => Send(new TriggerClosePopup());

    async Task OnEnterPage()
    {
        (boxes, isPaid) = ([], false);
        thanks.button!.Interactable = false;
        gifts.Fill([]);
        if (Season.Pass.oldSeason is not { } old || Season.Settings.GetSeasonPassById(old.id) is not { } season)
        {
            CallLater(0, Close);
            return;
        }
        front.Show(season, "dark");
        var rewards = Currencies.MergeRewards(old.GetAllRewards(Season.Settings, Containers.Get<RuntimePlayerSkinsScriptable>().Data));
        var answer = await SeasonPassRequests.CollectOldSeasonRewards(old.id);
        if (IsDestroyed)
            return;
        (boxes, isPaid) = (answer.Result?.mysteryboxData ?? [], true);
        gifts.Fill(rewards);
        thanks.button!.Interactable = true;
    }

    async Task ShowBoxes()
    {
        if (!isPaid)
            return;
        isPaid = false;
        foreach (var box in boxes)
            await box.OpenBox();
        EventManager.InstanceOrNone?.DispatchEvent(new TriggerCheckAndUpdate());
    }
}
