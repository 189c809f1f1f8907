namespace Vantor;

/// <summary>
/// Page inside all buildings that have no page of their own. It shows the building's name, level and benefits, and says that more will follow.
/// </summary>
public sealed class SimpleBuildingMenu : BaseBuildingMenu
{
    public const string PageName = "IN_PLAIN_BUILDING";

    const float Width = 560, BenefitHeight = 34;

    /// <summary>Position of the building on the screen while this page is open.</summary>
    static readonly Vector2 AbovePanel = new(0.5f, 0.66f);

    public UIPage page = null!;
    public Text nameText = null!, levelText = null!, descriptionText = null!;

    SceneObject soon = null!;
    BenefitBuildingView[] benefits = [];

    static CityReferencesData City => DataContainers.Get<RuntimeCityReferencesScriptable>().Data;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.Child("plain building").FillParent();
        return root.Add<SimpleBuildingMenu>(menu =>
        {
            var window = root.Child("window").FillParent();
            // an invisible background blocks taps on the city
            window.Child("ground").FillParent().Add<BoxGraphic>(static shape => shape.Style = Theme.Transparent);
            var panel = window.BottomPanel(menu.Fill, menu.Close, Width);
            menu.nameText = CityPanels.FindTitle(window);
            var shown = window.AddPopTransition();
            menu.page = root.Add<UIPage>(page => page.transitions = [shown]);
            menu.page.onEnterPage.Add(menu.FillMenu);
            menu.page.onExitPage.Add(menu.Exit);
        }).page;
    }

    void Fill(SceneObject body)
    {
        levelText = body.Text("", Theme.Heading with { Align = TextAlign.Centre });
        descriptionText = body.Text("", Theme.Message);
        soon = body.Text(new LocalizedText(Texts.Base, "coming_soon"), Theme.Label with { Align = TextAlign.Centre }).Object;
        benefits = body.BenefitRows(PanelFactory.GetContentWidth(Width), height: BenefitHeight);
    }

    protected override void OnStarted()
    {
        foreach (var path in Buildings.Containers)
            if (path.Data.GetFirstLevel() is { } building && HelperCity.IsBuildingEnterable(path.Data.buildingType)
                && HelperCity.GetPageBuilding(building, Buildings) is var inside && !ScenePages.Has(inside))
                page.showOn.Add(inside);
    }

    public override Task Load() => Task.CompletedTask;

    public override void FillMenu()
    {
        if (City.SelectedBuilding is not { } building)
            return;
        building.FocusModelCamera(AbovePanel);
        FloatingSigns.SetHidden(World, true);
        nameText.Content = building.GetBuildingLocalizedName();
        levelText.Content = TextFormat.Fill(StringTables.Get(Texts.Base, "level_amount"), building.GetBuildingLevel());
        descriptionText.Content = building.GetBuildingLocalizedDescription();
        // the statue square has no further functions that this text could announce
        soon.SetActive(building.GetBuildingType() != BuildingType.STATUE_SQUARE);
        Array.ForEach(benefits, static row => row.ResetBenefitView());
        if (building.buildingSaveData is { } record && record.GetBuildingData() is { } level)
            benefits.ShowBenefits(record, level);
    }

    public override void Exit()
    {
        base.Exit();
        FloatingSigns.SetHidden(World, false);
    }
}
