namespace Vantor;

/// <summary>The notice board's page with the season's relics.</summary>
public sealed class RelicsSheet : HubSheet
{
    public const string PageName = "IN_SEASON_RELICS";

    /// <summary>Scale of the posters, compared with those on the season page.</summary>
    const float Larger = 1.6f;

    public override int Order => 4;

    public override HubTasksTab Tab => HubTasksTab.NONE;

    public override string Page => PageName;

    public override string Title => "tab_season_relics";

    public override int UnlockLevel => Season.Settings.unlockLevel;

    public override bool IsUnlocked() => base.IsUnlocked() && Season.IsOn;

    public override int CountReady() => Season.CountRelicsToCollect();

    public override UIPage Build(SceneObject place)
    {
        var home = place.Child("relics").Filling();
        var row = home.Row(null, Theme.Far, name: "bills").Pinned(new(0.5f), new(3 * RelicItemView.Width + 2 * Theme.Far, RelicItemView.Height));
        row.LocalScale = new(Larger);
        var bills = SeasonPassRelicItemsView.Build(row);
        var listeners = new Listeners();
        return home.Add<UIPage>(page =>
        {
            page.transitions = [home.InParts()];
            page.onEnterPage.Add(() =>
            {
                bills.Fill();
                bills.UpdateView();
                listeners.Add<OnUpdateSeasonPass>(change =>
                {
                    if (change.changeId)
                        bills.Fill();
                    bills.UpdateView();
                });
            });
            page.onExitPage.Add(() =>
            {
                listeners.RemoveAll();
                bills.Dispose();
            });
        });
    }
}
