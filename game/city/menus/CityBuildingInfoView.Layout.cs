using static Vantor.CityPanels;

namespace Vantor;

public partial class CityBuildingInfoView
{
    const float PanelWidth = 520, PictureSize = 136;

    static readonly float Room = Panels.RoomOf(PanelWidth);

    public static UIPage Build(SceneObject canvas)
    {
        var home = canvas.Child("building information").Filling();
        var view = home.Add<CityBuildingInfoView>();
        var panel = home.Panel("", view.Content, PanelWidth, close: view.Close);
        panel.Rect!.AnchoredPosition = new(0, -Theme.Wide);
        view.titleText = TitleOf(home);
        var transition = panel.Appearing();
        return home.Add<UIPage>(page =>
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
            icon.Object.Sized(PictureSize, PictureSize);
            descriptionText = row.Text("", Theme.Body);
            descriptionText.Object.Sized(grow: 1);
        }, Theme.Room, name: "building").Centred();
        benefitBuildingViews = column.BenefitRows(Room, height: UpgradeParts.BenefitHeight);
        buildContent = column.Column(BuildContent, Theme.Gap);
        archivedContent = column.Row(archive =>
        {
            archive.Icon("inventory", 64);
            archive.Column(words =>
            {
                txtArchiveAmount = words.Text("", Theme.Heading with { Size = 20 });
                words.Text(CityText("stored_hint"), Theme.Label);
            }, 4).Sized(grow: 1);
        }, Theme.Room, name: "stored").Centred();
        costButton = column.CostButton("", name: "build");
        costButton.buttonUI.OnEnter().textButton!.Localized(CityText("build"));
        costButtonTransition = MenuParts.Coming(costButton.Object);
        requirement = column.RequirementGroup(GoToRequirementBuilding);
    }

    void BuildContent(SceneObject content)
    {
        content.Row(row =>
        {
            row.Text(CityText("site_costs"), Theme.Label).Object.Sized(grow: 1);
            row.Icon("clock", 24);
            timerText = row.Text("", Theme.Number with { Size = 18 });
        }, Theme.Gap, name: "time").Centred();
        costBuildingViews = content.CostRows(Room, columns: 3);
        needsLabel = content.Text(CityText("needs"), Theme.Label).Object;
        requirementBuildingViews = content.RequirementRows(Room);
    }
}
