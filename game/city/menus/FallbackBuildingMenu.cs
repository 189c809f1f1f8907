namespace Vantor;

/// <summary>
/// Page inside all buildings that have no page of their own. It shows the building's name, level and benefits, and says that more functions will follow.
/// </summary>
public sealed class FallbackBuildingMenu : BaseBuildingMenu
{
    public const string PageName = "IN_PLAIN_BUILDING";

    const float PanelWidth = 560, BenefitHeight = 34;

    /// <summary>Position of the building on the screen while this page is open.</summary>
    static readonly Vector2 BuildingScreenPosition = new(0.5f, 0.66f);

    public UIPage page = null!;
    public Text nameText = null!, levelText = null!, descriptionText = null!;

    SceneObject comingSoonText = null!;
    BenefitBuildingView[] benefits = [];

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("building without own page").FillParent();
        return root.Add<FallbackBuildingMenu>(menu => menu.BuildPage(root)).page;
    }

    void BuildPage(SceneObject parent)
    {
        // an invisible background blocks taps on the city
        var window = parent.AddChild("window").FillParent();
        window.AddChild("ground").FillParent().Add<BoxGraphic>(static shape => shape.Style = Theme.Transparent);
        window.AddBottomPanel(BuildPanel, Close, PanelWidth);
        nameText = CityPanelFactory.GetPanelTitleLabel(window);

        var transition = window.AddScaleAndFadeTransition();
        page = parent.Add<UIPage>(page => page.transitions = [transition]);
        page.onEnterPage.Add(FillMenu);
        page.onExitPage.Add(Exit);
    }

    void BuildPanel(SceneObject body)
    {
        levelText = body.AddEmptyText(Theme.Heading with { Align = TextAlign.Centre });
        descriptionText = body.AddEmptyText(Theme.Message);
        comingSoonText = body.AddText(new LocalizedText(TextTables.Common, "coming_soon"), Theme.Label with { Align = TextAlign.Centre }).Object;
        benefits = body.AddBenefitRows(PanelFactory.GetContentWidth(PanelWidth), height: BenefitHeight);
    }

    /// <summary>Shows this page inside all buildings that can be entered but have no page of their own.</summary>
    protected override void OnStarted()
    {
        foreach (var building in BuildingDatabase.RecordContainers)
        {
            var firstLevel = building.Data.GetFirstLevel();
            var canBeEntered = HelperCity.IsBuildingEnterable(building.Data.buildingType);
            if (firstLevel is null || !canBeEntered)
                continue;

            var pageName = HelperCity.GetPageBuilding(firstLevel, BuildingDatabase);
            if (!ScenePages.HasPage(pageName))
                page.showOn.Add(pageName);
        }
    }

    public override Task Load() => Task.CompletedTask;

    /// <summary>Shows the building that the player has entered.</summary>
    public override void FillMenu()
    {
        if (GameData.City.SelectedBuilding is not { } building)
            return;

        building.FocusModelCamera(BuildingScreenPosition);
        FloatingSignCanvas.SetSignsHidden(World, true);

        nameText.Content = building.GetBuildingLocalizedName();
        levelText.Content = TextFormat.FillPlaceholders(StringTables.Get(TextTables.Common, "level_amount"), building.GetBuildingLevel());
        descriptionText.Content = building.GetBuildingLocalizedDescription();
        // the statue square has no further functions that this text could announce
        comingSoonText.SetActive(building.GetBuildingType() != BuildingType.STATUE_SQUARE);

        Array.ForEach(benefits, static row => row.ResetBenefitView());
        if (building.buildingSaveData?.GetBuildingData() is { } level)
            benefits.ShowBenefits(building.buildingSaveData, level);
    }

    public override void Exit()
    {
        base.Exit();
        FloatingSignCanvas.SetSignsHidden(World, false);
    }
}
