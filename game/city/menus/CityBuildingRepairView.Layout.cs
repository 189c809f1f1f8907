using static Vantor.CityPanels;

namespace Vantor;

public partial class CityBuildingRepairView
{
    public static UIPage Build(SceneObject canvas)
    {
        var home = canvas.Child("repair").Filling();
        var view = home.Add<CityBuildingRepairView>(static view => view.buildingCameraOffset = MenuParts.BesidePanel);
        var transition = home.SidePanel(view.Content, view.Close);
        view.titleText = TitleOf(home);
        return home.Add<UIPage>(page =>
        {
            page.showOn = [CityPages.Repair];
            page.transitions = [transition];
            page.onEnterPage.Add(view.FillView);
            page.onExitPage.Add(view.Exit);
        });
    }

    void Content(SceneObject body)
    {
        icon = body.BuildingEmblem();
        descriptionText = body.Text("", Theme.Message);
        rewardObject = body.Row(row =>
        {
            row.Get<RowGroup>()!.Stretches = false;
            row.Get<RowGroup>()!.Alignment = new(0.5f);
            row.Text(CityText("repair_worth"), Theme.Label with { Size = 16, Wraps = false });
            rewardView = row.RewardRow(CurrencyType.NET_WORTH);
        });
        costButton = body.CostButton("", style: Style.Buy, name: "repair");
        costButton.buttonUI.OnEnter().textButton!.Localized(CityText("repair"));
        costButtonTransition = MenuParts.Coming(costButton.Object);
        requirement = body.RequirementGroup(GoToRequirementBuilding);
    }
}
