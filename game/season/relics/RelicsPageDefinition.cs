namespace Vantor;

/// <summary>Adds the page with the season's relics to the notice board in the city.</summary>
public sealed class RelicsPageDefinition : HubTasksPageDefinition
{
    public const string RelicsPageName = "IN_SEASON_RELICS";

    /// <summary>Scale of the relics' posters on this page, compared with those on the season page.</summary>
    const float PosterScale = 1.6f;

    public override int TabOrderFromLeft => 4;

    public override HubTasksTab Tab => HubTasksTab.NONE;

    public override string TabPageName => RelicsPageName;

    public override string TabTitleTextKey => "tab_season_relics";

    public override int RequiredLevel => CurrentSeason.AllSeasonsSettings.unlockLevel;

    public override bool IsUnlocked() => base.IsUnlocked() && CurrentSeason.IsSeasonRunning;

    public override int CountCollectableRewards() => CurrentSeason.CountRelicsToCollect();

    /// <summary>Builds the page with a row for three posters. They are shown when the page opens, and removed when it closes.</summary>
    public override UIPage BuildPage(SceneObject parent)
    {
        var root = parent.AddChild("relics").FillParent();
        var rowWidth = 3 * RelicItemView.PosterWidth + 2 * Theme.SpacingXL;
        var row = root.AddRow(spacing: Theme.SpacingXL, name: "bills").PinAt(Anchor.Centre, size: new(rowWidth, RelicItemView.PosterHeight));
        row.LocalScale = new(PosterScale);
        var posters = SeasonPassRelicItemsView.Build(row);

        return root.Add<UIPage>(page =>
        {
            var listeners = new Listeners();
            page.transitions = [root.AddStaggeredTransition()];
            page.onEnterPage.Add(ShowPosters);
            page.onExitPage.Add(listeners.RemoveAll);

            void ShowPosters()
            {
                posters.Fill();
                posters.UpdateView();
                listeners.Add<OnUpdateSeasonPass>(change => UpdatePosters(posters, change));
            }
        });
    }

    static void UpdatePosters(SeasonPassRelicItemsView posters, OnUpdateSeasonPass change)
    {
        // a new season has other relics
        var hasNewSeason = change.changeId;
        if (hasNewSeason)
            posters.Fill();
        posters.UpdateView();
    }
}
