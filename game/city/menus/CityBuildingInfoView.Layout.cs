using static Vantor.CityPanelFactory;

namespace Vantor;

public partial class CityBuildingInfoView
{
    const float PanelWidth = 520, PictureSize = 136;

    static readonly float ContentWidth = PanelFactory.GetContentWidth(PanelWidth);

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("building information").FillParent();
        var view = root.Add<CityBuildingInfoView>();

        var window = root.AddChild("window").FillParent();
        BuildingMenuPartFactory.AddInvisibleCloseButton(window, view.Close);
        var panel = window.AddPanel("", view.BuildPanel, PanelWidth, close: view.Close);
        // slightly below the middle of the screen
        panel.Rect!.AnchoredPosition = new(0, -Theme.SpacingL);
        view.titleText = GetPanelTitleLabel(root);

        var transition = root.AddWindowTransition(window, panel, isPanelOpaque: true);
        return root.Add<UIPage>(page =>
        {
            page.showOn = [CityPages.BuildingInfo];
            page.transitions = [transition];
            page.onEnterPage.Add(view.OnEnterPage);
        });
    }

    void BuildPanel(SceneObject column)
    {
        column.AddRow(BuildDescription, Theme.SpacingM, name: "building").CentreChildrenVertically();
        benefitBuildingViews = column.AddBenefitRows(ContentWidth, height: UpgradePageElementFactory.BenefitRowHeight);
        buildContent = column.AddColumn(BuildNewBuildingPart, Theme.SpacingXS);
        archivedContent = column.AddRow(BuildStoredBuildingPart, Theme.SpacingM, name: "stored").CentreChildrenVertically();

        // below them is either the button that builds the building, or the requirement that the player doesn't meet yet
        costButton = column.AddCostButton("", name: "build");
        costButton.buttonUI.PressOnEnterKey().textButton!.Localize(GetCityText("build"));
        costButtonTransition = BuildingMenuPartFactory.AddCollapsingFade(costButton.Object);
        requirement = column.AddUnmetRequirement(GoToRequirementBuilding);
    }

    void BuildDescription(SceneObject row)
    {
        icon = row.AddEmptyPicture(PictureSize);
        icon.Object.SetSize(PictureSize, PictureSize);
        descriptionText = row.AddEmptyText(Theme.Body);
        descriptionText.Object.SetSize(grow: 1);
    }

    /// <summary>Builds the part that is shown if the player has such a building in the storage.</summary>
    void BuildStoredBuildingPart(SceneObject row)
    {
        row.AddIcon("inventory", 64);
        row.AddColumn(texts =>
        {
            txtArchiveAmount = texts.AddEmptyText(Theme.Heading with { FontSize = 20 });
            texts.AddText(GetCityText("stored_hint"), Theme.Label);
        }, spacing: 4).SetSize(grow: 1);
    }

    /// <summary>Builds the part that is shown for a new building: its construction time, costs and requirements.</summary>
    void BuildNewBuildingPart(SceneObject content)
    {
        content.AddRow(row =>
        {
            row.AddText(GetCityText("site_costs"), Theme.Label).Object.SetSize(grow: 1);
            row.AddIcon("clock", 24);
            timerText = row.AddEmptyText(Theme.Number with { FontSize = 18 });
        }, Theme.SpacingXS, name: "time").CentreChildrenVertically();
        costBuildingViews = content.AddCostRows(ContentWidth, columns: 3);
        requirementsLabel = content.AddText(GetCityText("needs"), Theme.Label).Object;
        requirementBuildingViews = content.AddRequirementRows(ContentWidth);
    }
}
