using static Vantor.CityPanelFactory;

namespace Vantor;

public partial class CityBuildingRepairView
{
    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("repair").FillParent();
        var view = root.Add<CityBuildingRepairView>();
        var transition = root.AddSidePanelWithTransition(view.BuildPanel, view.Close);
        view.titleText = GetPanelTitleLabel(root);
        return root.Add<UIPage>(page =>
        {
            page.showOn = [CityPages.BuildingRepair];
            page.transitions = [transition];
            page.onEnterPage.Add(view.FillView);
            page.onExitPage.Add(view.Exit);
        });
    }

    void BuildPanel(SceneObject body)
    {
        icon = body.AddBuildingIcon();
        descriptionText = body.AddEmptyText(Theme.Message);
        rewardObject = body.AddRow(row =>
        {
            row.AlignChildren(Anchor.Centre);
            row.AddText(GetCityText("repair_worth"), Theme.Label with { FontSize = 16, Wraps = false });
            rewardView = row.AddRewardRow(CurrencyType.NET_WORTH);
        });

        // below it is either the button that repairs the ruin, or the requirement that the player doesn't meet yet
        costButton = body.AddCostButton("", style: ButtonStyle.Primary, name: "repair");
        costButton.buttonUI.PressOnEnterKey().textButton!.Localize(GetCityText("repair"));
        costButtonTransition = BuildingMenuPartFactory.AddCollapsingFade(costButton.Object);
        requirement = body.AddUnmetRequirement(GoToRequirementBuilding);
    }
}
