using static Vantor.CityPanels;

namespace Vantor;

public partial class CityBuildingRepairView
{
    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.Child("repair").FillParent();
        var view = root.Add<CityBuildingRepairView>(static view => view.buildingCameraOffset = BuildingMenuParts.PositionBesidePanel);
        var transition = root.SidePanel(view.Content, view.Close);
        view.titleText = FindTitle(root);
        return root.Add<UIPage>(page =>
        {
            page.showOn = [CityPages.Repair];
            page.transitions = [transition];
            page.onEnterPage.Add(view.FillView);
            page.onExitPage.Add(view.Exit);
        });
    }

    void Content(SceneObject body)
    {
        icon = body.BuildingIcon();
        descriptionText = body.Text("", Theme.Message);
        rewardObject = body.Row(row =>
        {
            row.Get<RowLayout>()!.StretchesChildren = false;
            row.Get<RowLayout>()!.Alignment = new(0.5f);
            row.Text(CityText("repair_worth"), Theme.Label with { Size = 16, Wraps = false });
            rewardView = row.RewardRow(CurrencyType.NET_WORTH);
        });
        costButton = body.CostButton("", style: ButtonStyle.Buy, name: "repair");
        costButton.buttonUI.PressOnEnter().textButton!.Localized(CityText("repair"));
        costButtonTransition = BuildingMenuParts.FadingPart(costButton.Object);
        requirement = body.UnmetRequirement(GoToRequirementBuilding);
    }
}
