namespace Vantor.UI;

/// <summary>List of all buildings that can be upgraded. Buildings that lack the least for their next level come first.</summary>
public sealed class CityUpgradesMenu : Component
{
    const float ListHeight = 502;

    /// <summary>
    /// Added to the sort score of buildings that lack small upgrades (minor levels), so that they come after those that are ready for the next major level.
    /// </summary>
    const int MinorLevelSortOffset = 10;

    /// <summary>Sort scores of buildings with an upgrade, and of those at their highest level. All other scores lie between them.</summary>
    const int FinishedUpgradeScore = -2, RunningUpgradeScore = -1, HighestLevelScore = int.MaxValue;

    public CityUpgradesScrollView scrollView = null!;

    readonly Listeners listeners = new();
    UIPage page = null!;
    Text hint = null!;
    NextBadgeUpdateTime nextUpgradeEnd;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("upgrades").FillParent();
        return root.Add<CityUpgradesMenu>(menu => menu.BuildPage(root)).page;
    }

    void BuildPage(SceneObject parent)
    {
        page = parent.AddListPage(CityPanelFactory.GetCityText("upgrades"), BuildContent);
        page.onEnterPage.Add(OnEnterPage);
    }

    void BuildContent(SceneObject body)
    {
        scrollView = body.AddCellList<CityUpgradesScrollView>(ListHeight, static list =>
        {
            list.cellSize = CityUpgradesCell.CellHeight;
            list.spacing = Theme.SpacingS;
        });
        hint = scrollView.Object.AddCharacterHint(CharacterType.BOB);
        hint.Localize(CityPanelFactory.GetCityText("upgrades_hint"));
    }

    // keeps the list up to date, because the player can earn money while it is open
    protected override void OnCreated() => listeners.Add<OnPlayerDataChanged>(_ => Fill());

    protected override void OnDestroyed() => listeners.RemoveAll();

    /// <summary>Fills the menu's list of buildings again when the upgrade of one of them ends.</summary>
    protected override void OnStep()
    {
        if (nextUpgradeEnd.IsDue)
            Fill();
    }

    public void OnEnterPage()
    {
        Fill();
        scrollView.ResetScroll();
    }

    /// <summary>Updates the list, if the page is open. It is updated again when the next upgrade ends.</summary>
    public void Fill()
    {
        nextUpgradeEnd.Clear();
        if (!page.isPageEnabled)
            return;

        List<BuildingSaveData> buildings = [.. GameData.PlayerCity.GetUpgradeMenuBuildings().OrderBy(GetBuildingSortScore)];
        scrollView.UpdateData(buildings);
        hint.ShowHintBelowRows(buildings.Count, CityUpgradesCell.CellHeight + Theme.SpacingS);

        // OnStep updates the list when the earliest of these times has come
        foreach (var building in buildings)
            nextUpgradeEnd.AddCandidateTime(building.endDateTime);
    }

    /// <summary>
    /// Returns the value by which buildings are sorted. Finished upgrades come first, then running ones, then the buildings for whose next level the player
    /// lacks the least. Buildings at their highest level come last.
    /// </summary>
    public static int GetBuildingSortScore(BuildingSaveData building)
    {
        if (building.IsUpgradeInProgress())
        {
            var isFinished = building.CheckEndDateTime();
            return isFinished ? FinishedUpgradeScore : RunningUpgradeScore;
        }

        if (building.IsMaxLevel())
            return HighestLevelScore;

        // costs and requirements of the next level
        var missingCount = building.GetAmountUnfulfilledRequirementsAndCosts();
        if (!building.IsDoingMinorLevels())
            return missingCount;

        var missingMinorLevels = building.GetBuildingData()!.GetLastMinorLevel() - building.minorLevel;
        return missingCount + missingMinorLevels + MinorLevelSortOffset;
    }
}
