using static Vantor.CityPanels;

namespace Vantor;

public partial class CityBuildingInfoView
{
    const float PanelWidth = 520, PictureSize = 136;

    static readonly float Room = PanelFactory.GetContentWidth(PanelWidth);

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.Child("building information").FillParent();
        var view = root.Add<CityBuildingInfoView>();
        var panel = root.Panel("", view.Content, PanelWidth, close: view.Close);
        panel.Rect!.AnchoredPosition = new(0, -Theme.SpacingL);
        view.titleText = FindTitle(root);
        var transition = panel.AddPopTransition();
        return root.Add<UIPage>(page =>
        {
            page.showOn = [CityPages.Info];
            page.transitions = [transition];
            page.onEnterPage.Add(view.OnEnterPage);
        });
    }

    void Content(SceneObject column)
    {
        column.Row(row =>
        {
            icon = row.Picture(null, PictureSize);
            icon.Object.SetSize(PictureSize, PictureSize);
            descriptionText = row.Text("", Theme.Body);
            descriptionText.Object.SetSize(grow: 1);
        }, Theme.SpacingM, name: "building").CentreChildren();
        benefitBuildingViews = column.BenefitRows(Room, height: UpgradePartFactory.BenefitHeight);
        buildContent = column.Column(BuildContent, Theme.SpacingXS);
        archivedContent = column.Row(archive =>
        {
            archive.Icon("inventory", 64);
            archive.Column(words =>
            {
                txtArchiveAmount = words.Text("", Theme.Heading with { Size = 20 });
                words.Text(CityText("stored_hint"), Theme.Label);
            }, 4).SetSize(grow: 1);
        }, Theme.SpacingM, name: "stored").CentreChildren();
        costButton = column.CostButton("", name: "build");
        costButton.buttonUI.PressOnEnter().textButton!.Localized(CityText("build"));
        costButtonTransition = BuildingMenuParts.FadingPart(costButton.Object);
        requirement = column.UnmetRequirement(GoToRequirementBuilding);
    }

    void BuildContent(SceneObject content)
    {
        content.Row(row =>
        {
            row.Text(CityText("site_costs"), Theme.Label).Object.SetSize(grow: 1);
            row.Icon("clock", 24);
            timerText = row.Text("", Theme.Number with { Size = 18 });
        }, Theme.SpacingXS, name: "time").CentreChildren();
        costBuildingViews = content.CostRows(Room, columns: 3);
        needsLabel = content.Text(CityText("needs"), Theme.Label).Object;
        requirementBuildingViews = content.RequirementRows(Room);
    }
}
