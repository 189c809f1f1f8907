namespace Vantor.UI;

/// <summary>Every building that can rise, the nearest to its next step first.</summary>
public sealed class CityUpgradesMenu : Component
{
    const float ListHeight = 502;

    /// <summary>Puts buildings that still climb by small steps behind those that only lack something.</summary>
    const int SmallSteps = 10;

    public CityUpgradesScrollView scrollView = null!;

    readonly Listeners listeners = new();
    UIPage page = null!;
    Text hint = null!;
    NextLook nextEnd;

    public static UIPage Build(SceneObject canvas)
    {
        var home = canvas.Child("upgrades").Filling();
        return home.Add<CityUpgradesMenu>(menu =>
        {
            menu.page = home.ListPage(CityPanels.CityText("upgrades"), body => menu.scrollView = body.Cells<CityUpgradesScrollView>(ListHeight, static list =>
            {
                list.cellSize = CityUpgradesCell.Height;
                list.spacing = Theme.Space;
            }));
            menu.hint = menu.scrollView.Object.BuildHint(CharacterType.BOB);
            menu.hint.Localized(CityPanels.CityText("upgrades_hint"));
            menu.page.onEnterPage.Add(menu.OnEnterPage);
        }).page;
    }

    // income is collected and ads are watched while it is open
    protected override void OnCreated() => listeners.Add<OnRecordsChanged>(_ => Fill());

    protected override void OnDestroyed() => listeners.RemoveAll();

    /// <summary>Builders get done while it is open.</summary>
    protected override void OnStep()
    {
        if (nextEnd.IsDue)
            Fill();
    }

    public void OnEnterPage()
    {
        Fill();
        scrollView.ResetScroll();
    }

    public void Fill()
    {
        nextEnd.Forget();
        if (!page.isPageEnabled)
            return;
        List<BuildingSaveData> rows = [.. Containers.Get<RuntimePlayerCityScriptable>().Data.GetUpgradeMenuBuildings().OrderBy(GetBuildingSortScore)];
        rows.ForEach(building => nextEnd.Add(building.endDateTime));
        scrollView.UpdateData(rows);
        hint.ShowHint(rows.Count, CityUpgradesCell.Height + Theme.Space);
    }

    /// <summary>What can be completed comes first, then what is being raised, then what lacks least; the highest level comes last.</summary>
    public static int GetBuildingSortScore(BuildingSaveData building)
    {
        if (building.IsUpgradeInProgress())
            return building.CheckEndDateTime() ? -2 : -1;
        if (building.GetBuildingData()?.GetNextLevelBuilding() is null)
            return int.MaxValue;
        var missing = building.GetAmountUnfulfilledRequirementsAndCosts();
        return building.IsDoingMinorLevels() ? missing + building.GetBuildingData()!.GetLastMinorLevel() - building.minorLevel + SmallSteps : missing;
    }
}
