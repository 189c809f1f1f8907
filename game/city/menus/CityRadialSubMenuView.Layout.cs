using static Vantor.CityPanels;
using static Vantor.BuildingMenuParts;

namespace Vantor;

public partial class CityRadialSubMenuView
{
    const float CardWidth = 316;

    RadialMenuLayout ring = null!;
    BaseTransition ringTransition = null!;
    SceneObject collectView = null!, maintenanceView = null!;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.Child("building menu").FillParent();
        return root.Add<CityRadialSubMenuView>(view => view.BuildIn(root)).radialMenuPage;
    }

    void BuildIn(SceneObject parent)
    {
        var window = parent.Child("window").FillParent();
        ringTransition = window.AddPopTransition();
        var closeArea = CloseOnCityTap(window, TapCity);
        closeArea.Object.Add<BackButtonUI>(back => back.button = closeArea);
        ring = window.Add<RadialMenuLayout>(one =>
        {
            one.buttons = window.Child("ring");
            one.card = window.Child("card");
        });
        Buttons(ring.buttons);
        Card(ring.card);
        radialMenuPage = parent.Add<UIPage>(page => page.showOn = [CityPages.RadialMenu]);
        radialMenuPage.onEnterPage.Add(Fill).Add(static () => HelperCore.TriggerAudio(AudioList.BUILDING_MENU_OPEN));
        radialMenuPage.onExitPage.Add(HideRing).Add(static () => HelperCore.TriggerAudio(AudioList.BUILDING_MENU_CLOSE));
        SubPages(parent);
    }

    void Buttons(SceneObject slots)
    {
        slots.Rect!.PlaceAt(new(0.5f), new(10));
        ring.background = slots.Child("wider ground");
        // the background catches taps between the buttons, so that they don't reach the city
        ring.background.Add<BoxGraphic>(static shape => shape.Style = Theme.Pill);
        buttonLayout = slots.Child("ground");
        buttonLayout.Add<BoxGraphic>(static shape => shape.Style = Theme.Pill);
        buttonLayout.Rect!.PlaceAt(new(0.5f), RadialMenuLayout.TwoButtonsSize, RadialMenuLayout.TwoButtonsOffset);
        enterButton = slots.RadialMenuButton(ButtonStyle.Go, "enter", CityText("enter"), EnterBuilding);
        enterButton.GetInBranch<ButtonUI>(withInactive: true)!.PressOnEnter();
        enterNotifyObj = enterButton.Badge("!").Object.Parent!;
        upgradeButton = slots.RadialMenuButton(ButtonStyle.Buy, "arrow_up", new(Texts.Base, "upgrade_button"), EnterUpgrade);
        upgradeNotifyObj = upgradeButton.Badge("!").Object.Parent!;
        customizeButton = slots.RadialMenuButton(ButtonStyle.See, "edit", CityText("customise"), EnterCustomize);
        customizeNotifyObj = customizeButton.Badge("!").Object.Parent!;
        archiveButton = slots.RadialMenuButton(ButtonStyle.Dark, "archive", CityText("put_away"), ArchiveBuilding);
        ring.buttonSlots = [enterButton, upgradeButton, customizeButton, archiveButton];
    }

    void Card(SceneObject card)
    {
        card.Rect!.PlaceAt(new(0.5f), new(CardWidth, 60));
        card.Rect.Pivot = new(0.5f, 0);
        card.Add<BoxGraphic>(static shape => shape.Style = Theme.Panel with { Radius = 20, Edge = 5, Shadow = 18 });
        card.Add<ColumnLayout>(static column =>
        {
            column.Padding = new Insets(Theme.SpacingM, Theme.SpacingS, Theme.SpacingM, Theme.SpacingM);
            column.Spacing = Theme.SpacingXS;
        });
        card.Add<AutoSize>(static fit => fit.Height = true);
        card.Row(row =>
        {
            row.Get<RowLayout>()!.StretchesChildren = false;
            row.Get<RowLayout>()!.Alignment = new(0, 0.5f);
            buildingNameText = row.Text("", Theme.Heading with { Size = 20, Wraps = false });
            buildingNameText.Object.SetSize(grow: 1);
            row.IconButton(ButtonStyle.See, "info", OpenSubMenu, 36, "about");
        }, Theme.SpacingXS);
        card.Row(row =>
        {
            row.Icon("tools", 26);
            row.Text(new LocalizedText(Texts.Base, "upgrading"), Theme.Label).Object.SetSize(grow: 1);
            upgradeTimer = row.Timer(118);
        }, Theme.SpacingXS, name: "upgrade").CentreChildren();
        collectView = card.Column(column =>
        {
            column.Row(row =>
            {
                collectCurrentAmount = row.Text("", Theme.Number with { Size = 19 });
                collectPerMinute = row.Text("", Theme.Label with { Size = 14, Wraps = false });
            }, Theme.SpacingXS).CentreChildren();
            column.Row(row =>
            {
                row.Text(CityText("income_ready_in"), Theme.Label).Object.SetSize(grow: 1);
                timeToCollect = row.Timer(118);
            }, Theme.SpacingXS).CentreChildren();
        }, 4);
        maintenanceView = card.Column(column => repairCurrentAmount = column.Text("", Theme.Number with { Size = 19 }));
        repairButton = card.CostButton("", name: "mend");
        repairButton.buttonUI.PressOnEnter();
    }

    void SubPages(SceneObject parent) => parent.Add<UISubPagesController>(controller =>
    {
        controller.ownerPage = radialMenuPage;
        controller.listenToGlobalEvents = true;
        controller.controlledPages = [SubPage(collectView, CollectView), SubPage(maintenanceView, MaintenanceView)];
    });

    void ShowRing(BuildingView building)
    {
        ring.ArrangeAround(building);
        ringTransition.DoTween(true);
    }

    void HideRing() => ringTransition.DoTween(false);
}
