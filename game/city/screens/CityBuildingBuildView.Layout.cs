using Engine;
using Oskel.UI;
using Vantor.RuntimeData;
using Vantor.UI.Kit;
using static Vantor.CityPanels;

namespace Vantor;

public partial class CityBuildingBuildView
{
    Text description = null!, finalCosts = null!;
    SceneObject contentFinalCost = null!;

    public static UIPage Build(SceneObject canvas)
    {
        var home = canvas.Child("building site").Filling();
        return home.Add<CityBuildingBuildView>(view => view.Fill(home)).buildPage;
    }

    void Fill(SceneObject home)
    {
        var panel = home.SidePanel(Content, Close);
        allContentTransition = panel.Appearing();
        // the page has no transition of its own: a site that is ready completes without showing anything
        buildPage = home.Add<UIPage>(page => page.showOn = [CityPages.BuildTimer]);
        buildPage.onEnterPage.Add(OnEnterPage);
        buildPage.onExitPage.Add(Exit);
    }

    void Content(SceneObject body)
    {
        body.BuildingPicture().Picture = Icons.Portrait("construction_4x4");
        description = body.Text("", Theme.Message);
        contentFinalCost = body.Column(column =>
        {
            column.Text(CityText("site_costs"), Theme.Label with { Align = TextAlign.Centre });
            finalCosts = column.Text("", Theme.Number with { Align = TextAlign.Centre });
        }, Theme.Gap);
        timerToEndBuild = body.Timer();
        body.Row(row =>
        {
            adWatchButton = row.AdButton("", "CityBuilding~HurryUpBuild");
            adWatchButton.Object.Sized(grow: 1);
            costButton = row.CostButton("");
            costButton.Object.Sized(grow: 1);
        });
    }

    void ShowBuilding(BuildingView building)
    {
        TitleOf(Object).Content = building.GetBuildingLocalizedName();
        description.Content = building.GetBuildingLocalizedDescriptionConstruction();
        building.FocusModelCamera(MenuParts.BesidePanel);
    }

    void ShowFinalCosts(CostData[] costs)
    {
        contentFinalCost.SetActive(costs.Length > 0);
        finalCosts.Content = PlayerWalletData.GetCostsText(costs);
    }
}
