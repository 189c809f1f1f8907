using static Vantor.CityPanels;

namespace Vantor;

public partial class CityBuildingBuildView
{
    Text description = null!;
    BuildingIconView emblem = null!;
    SceneObject contentFinalCost = null!;
    CostBuildingView[] costBuildingViews = [];

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.Child("building site").FillParent();
        return root.Add<CityBuildingBuildView>(view => view.Fill(root)).buildPage;
    }

    void Fill(SceneObject parent)
    {
        allContentTransition = parent.SidePanel(Content, Close);
        // the page itself has no transition, so that a finished building can be completed without showing the panel
        buildPage = parent.Add<UIPage>(page => page.showOn = [CityPages.BuildTimer]);
        buildPage.onEnterPage.Add(OnEnterPage);
        buildPage.onExitPage.Add(Exit);
    }

    void Content(SceneObject body)
    {
        emblem = body.BuildingIcon();
        description = body.Text("", Theme.Message);
        contentFinalCost = body.Column(column =>
        {
            column.Text(CityText("site_costs"), Theme.Label);
            costBuildingViews = column.CostRows(BuildingMenuParts.SidePanelContentWidth);
        }, Theme.SpacingXS);
        timerToEndBuild = body.Timer();
        body.Row(row =>
        {
            costButton = row.CostButton("");
            costButton.Object.SetSize(grow: 1);
            adWatchButton = row.AdButton("", "CityBuilding~HurryUpBuild");
            adWatchButton.Object.SetSize(grow: 1);
        });
    }

    void ShowBuilding(BuildingView building)
    {
        FindTitle(Object).Content = building.GetBuildingLocalizedName();
        description.Content = building.GetBuildingLocalizedDescriptionConstruction();
        emblem.Show(building);
        building.FocusModelCamera(BuildingMenuParts.PositionBesidePanel);
    }

    void ShowFinalCosts(CostData[] costs)
    {
        contentFinalCost.SetActive(costs.Length > 0);
        foreach (var cost in costs)
            Array.ForEach(costBuildingViews, row => row.FillCostView(cost, showCurrentAmount: true, canShowGoButton: true));
    }
}
