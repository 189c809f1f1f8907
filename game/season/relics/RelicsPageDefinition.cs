namespace Vantor;

/// <summary>The notice board's page with the season's relics.</summary>
public sealed class RelicsPageDefinition : HubPageDefinition
{
    public const string PageName = "IN_SEASON_RELICS";

    /// <summary>Scale of the posters, compared with those on the season page.</summary>
    const float PosterScale = 1.6f;

    public override int Order => 4;

    public override HubTasksTab Tab => HubTasksTab.NONE;

    public override string SubPageName => PageName;

    public override string TitleKey => "tab_season_relics";

    public override int UnlockLevel => CurrentSeason.Settings.unlockLevel;

    public override bool IsUnlocked() => base.IsUnlocked() && CurrentSeason.IsRunning;

    public override int CountCollectableRewards() => CurrentSeason.CountRelicsToCollect();

    public override UIPage Build(SceneObject place)
    {
        var home = place.Child("relics").FillParent();
        var row = home.Row(null, Theme.SpacingXL, name: "bills").PinAt(new(0.5f), new(3 * RelicItemView.Width + 2 * Theme.SpacingXL, RelicItemView.Height));
        row.LocalScale = new(PosterScale);
        var bills = SeasonPassRelicItemsView.Build(row);
        var listeners = new Listeners();
        return home.Add<UIPage>(page =>
        {
            page.transitions = [home.AddStaggeredTransition()];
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
