using static Vantor.CityPanelFactory;

namespace Vantor;

public partial class CityBuildingBuildView
{
    Text description = null!;
    BuildingIconView buildingIcon = null!;
    SceneObject contentFinalCost = null!;
    CostBuildingView[] costBuildingViews = [];

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("building site").FillParent();
        return root.Add<CityBuildingBuildView>(view => view.BuildPage(root)).buildPage;
    }

    void BuildPage(SceneObject parent)
    {
        // this transition isn't added to the page, because the panel stays hidden if the construction can be completed immediately
        allContentTransition = parent.AddSidePanelWithTransition(BuildPanel, Close);
        buildPage = parent.Add<UIPage>(page => page.showOn = [CityPages.ConstructionTimer]);
        buildPage.onEnterPage.Add(OnEnterPage);
        buildPage.onExitPage.Add(Exit);
    }

    void BuildPanel(SceneObject body)
    {
        buildingIcon = body.AddBuildingIcon();
        description = body.AddEmptyText(Theme.Message);
        contentFinalCost = body.AddColumn(column =>
        {
            column.AddText(GetCityText("site_costs"), Theme.Label);
            costBuildingViews = column.AddCostRows(BuildingMenuPartFactory.SidePanelContentWidth);
        }, Theme.SpacingXS);

        timerToEndBuild = body.AddTimer();
        body.AddRow(row =>
        {
            costButton = row.AddCostButton("");
            costButton.Object.SetSize(grow: 1);
            adWatchButton = row.AddAdButton("", "CityBuilding~HurryUpBuild");
            adWatchButton.Object.SetSize(grow: 1);
        });
    }

    void ShowBuilding(BuildingView building)
    {
        GetPanelTitleLabel(Object).Content = building.GetBuildingLocalizedName();
        description.Content = building.GetBuildingLocalizedDescriptionConstruction();
        buildingIcon.ShowIcon(building);
        building.FocusModelCamera(BuildingMenuPartFactory.BuildingPositionNearPanel);
    }

    void ShowFinalCosts(CostData[] costs)
    {
        contentFinalCost.SetActive(costs.Length > 0);
        foreach (var cost in costs)
            Array.ForEach(costBuildingViews, row => row.FillCostView(cost, showCurrentAmount: true, canShowGoButton: true));
    }
}
