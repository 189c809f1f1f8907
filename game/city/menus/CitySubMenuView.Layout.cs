using static Vantor.CityPanels;
using static Vantor.BuildingMenuParts;

namespace Vantor;

public partial class CitySubMenuView
{
    SceneObject maintenanceView = null!, buttons = null!;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.Child("about a building").FillParent();
        var view = root.Add<CitySubMenuView>(static view => view.buildingCameraOffset = PositionBesidePanel);
        var transition = root.SidePanel(view.Content, view.Close);
        view.buildingNameText = FindTitle(root);
        view.subMenuPage = root.Add<UIPage>(page =>
        {
            page.showOn = [CityPages.SubMenu];
            page.transitions = [transition];
        });
        view.subMenuPage.onEnterPage.Add(view.Fill);
        root.Add<UISubPagesController>(controller =>
        {
            controller.ownerPage = view.subMenuPage;
            controller.listenToGlobalEvents = true;
            controller.controlledPages = [SubPage(view.maintenanceView, MaintenanceView)];
        });
        return view.subMenuPage;
    }

    void Content(SceneObject body)
    {
        levelText = body.Text("", Theme.Heading with { Size = 20, Align = TextAlign.Centre });
        buildingDescriptionText = body.Text("", Theme.Message);
        collectPerTimeContent = body.Row(row =>
        {
            row.Get<RowLayout>()!.StretchesChildren = false;
            row.Get<RowLayout>()!.Alignment = new(0.5f);
            row.Text(CityText("earns"), Theme.Label with { Size = 16, Wraps = false });
            collectText = row.Text("", Theme.Number with { Size = 20 });
            timeText = row.Text("", Theme.Number with { Size = 20 });
        });
        normalObj = [body.Column(worth =>
        {
            worth.Text(CityText("worth"), Theme.Label);
            networthBar = worth.ValueBar(Theme.Green, Theme.GreenBelow);
        }, Theme.SpacingXS)];
        maintenanceObj = [body.Column(damage => maintenanceView = damage.Column(notice => notice.Text(CityText("maintenance_text"), Theme.Message)))];
        repairButton = body.CostButton("", name: "mend");
        repairButton.buttonUI.PressOnEnter();
        buttons = body.Row(Buttons);
    }

    void Buttons(SceneObject row)
    {
        enterButton = row.ActionButton(ButtonStyle.Go, CityText("enter"), EnterBuilding).PressOnEnter().Object;
        upgradeContent = row.Row(null).SetSize(grow: 1);
        upgradeButton = upgradeContent.ActionButton(ButtonStyle.Buy, new LocalizedText(Texts.Base, "upgrade_button"), EnterUpgrade).Object;
        upgradeNotification = upgradeButton.Badge("!").Object.Parent!;
        benefitsButton = row.ActionButton(ButtonStyle.See, CityText("benefits_title"), static () => CityPages.OpenPopup(CityPages.Benefits)).Object;
        customizeButton = row.ActionButton(ButtonStyle.See, CityText("customise"), EnterCustomize).Object;
        customizeNotifyObj = customizeButton.Badge("!").Object.Parent!;
        archiveButton = row.ActionButton(ButtonStyle.Secondary, CityText("put_away"), ArchiveBuilding).Object;
        seeBuildButton = row.ActionButton(ButtonStyle.See, CityText("see_work"), EnterPageBuild).Object;
    }
}
