using static Vantor.CityPanels;

namespace Vantor;

public partial class CityBuildingInfoView
{
    const float PanelWidth = 820;

    static readonly float ColumnWidth = (Panels.RoomOf(PanelWidth) - Theme.Wide) / 2;

    public static UIPage Build(SceneObject canvas)
    {
        var home = canvas.Child("building information").Filling();
        var view = home.Add<CityBuildingInfoView>();
        var panel = home.Panel("", body => body.Row(view.Content, Theme.Wide), PanelWidth, close: view.Close);
        panel.Rect!.AnchoredPosition = new(0, -Theme.Wide);
        view.titleText = TitleOf(home);
        var transition = panel.Appearing();
        return home.Add<UIPage>(page =>
        {
            page.showOn = [CityPages.Info];
            page.transitions = [transition];
        });
    }

    void Content(SceneObject columns)
    {
        columns.Column(left =>
        {
            icon = left.BuildingPicture();
            descriptionText = left.Text("", Theme.Message);
            benefitBuildingViews = left.BenefitRows(ColumnWidth);
        }).Sized(ColumnWidth);
        columns.Column(right =>
        {
            buildContent = right.Column(BuildContent);
            archivedContent = right.Column(archive =>
            {
                archive.Emblem(Icons.Get("inventory"), 148, 0.56f);
                txtArchiveAmount = archive.Text("", Theme.Heading with { Align = TextAlign.Centre });
                archive.Text(CityText("stored_hint"), Theme.Message);
            });
            right.Spring();
            costButton = right.CostButton("", name: "build");
            costButton.buttonUI.OnEnter().textButton!.Localized(CityText("build"));
            costButtonTransition = MenuParts.Coming(costButton.Object);
            requirement = right.RequirementGroup(GoToRequirementBuilding);
        }).Sized(ColumnWidth);
    }

    void BuildContent(SceneObject content)
    {
        content.Row(row =>
        {
            row.Get<RowGroup>()!.Stretches = false;
            row.Get<RowGroup>()!.Alignment = new(0, 0.5f);
            row.Icon("clock", 28);
            timerText = row.Text("", Theme.Number with { Size = 20 });
        });
        content.Text(CityText("site_costs"), Theme.Label);
        costBuildingViews = content.CostRows(ColumnWidth);
        needsLabel = content.Text(CityText("needs"), Theme.Label).Object;
        requirementBuildingViews = content.RequirementRows(ColumnWidth);
    }
}
