using static Vantor.CityPanels;
using static Vantor.MenuParts;

namespace Vantor;

public partial class CityRadialSubMenuView
{
    const float CardWidth = 316;

    BuildingRing ring = null!;
    BaseTransition ringTransition = null!;
    SceneObject collectView = null!, maintenanceView = null!;

    public static UIPage Build(SceneObject canvas)
    {
        var home = canvas.Child("building menu").Filling();
        return home.Add<CityRadialSubMenuView>(view => view.BuildIn(home)).radialMenuPage;
    }

    void BuildIn(SceneObject home)
    {
        var window = home.Child("window").Filling();
        ringTransition = window.Appearing();
        var ground = CityAround(window, TapCity);
        ground.Object.Add<BackButtonUI>(back => back.button = ground);
        ring = window.Add<BuildingRing>(one =>
        {
            one.buttons = window.Child("ring");
            one.card = window.Child("card");
        });
        Buttons(ring.buttons);
        Card(ring.card);
        radialMenuPage = home.Add<UIPage>(page => page.showOn = [CityPages.RadialMenu]);
        radialMenuPage.onEnterPage.Add(Fill).Add(static () => HelperCore.TriggerAudio(AudioList.BUILDING_MENU_OPEN));
        radialMenuPage.onExitPage.Add(HideRing).Add(static () => HelperCore.TriggerAudio(AudioList.BUILDING_MENU_CLOSE));
        SubPages(home);
    }

    void Buttons(SceneObject slots)
    {
        slots.Rect!.At(new(0.5f), new(10));
        ring.ground = slots.Child("wider ground");
        // the background catches taps between the buttons, so that they don't reach the city
        ring.ground.Add<Shape>(static shape => shape.Style = Theme.Pill);
        buttonLayout = slots.Child("ground");
        buttonLayout.Add<Shape>(static shape => shape.Style = Theme.Pill);
        buttonLayout.Rect!.At(new(0.5f), BuildingRing.PairSize, BuildingRing.PairPlace);
        enterButton = slots.RingButton(Style.Go, "enter", CityText("enter"), EnterBuilding);
        enterButton.GetInBranch<ButtonUI>(withInactive: true)!.OnEnter();
        enterNotifyObj = enterButton.Badge("!").Object.Parent!;
        upgradeButton = slots.RingButton(Style.Buy, "arrow_up", new(Texts.Base, "upgrade_button"), EnterUpgrade);
        upgradeNotifyObj = upgradeButton.Badge("!").Object.Parent!;
        customizeButton = slots.RingButton(Style.See, "edit", CityText("customise"), EnterCustomize);
        customizeNotifyObj = customizeButton.Badge("!").Object.Parent!;
        archiveButton = slots.RingButton(Style.Dark, "archive", CityText("put_away"), ArchiveBuilding);
        ring.slots = [enterButton, upgradeButton, customizeButton, archiveButton];
    }

    void Card(SceneObject card)
    {
        card.Rect!.At(new(0.5f), new(CardWidth, 60));
        card.Rect.Pivot = new(0.5f, 0);
        card.Add<Shape>(static shape => shape.Style = Theme.Panel with { Radius = 20, Edge = 5, Shadow = 18 });
        card.Add<ColumnGroup>(static column =>
        {
            column.Padding = new Edges(Theme.Room, Theme.Space, Theme.Room, Theme.Room);
            column.Spacing = Theme.Gap;
        });
        card.Add<FitSize>(static fit => fit.Height = true);
        card.Row(row =>
        {
            row.Get<RowGroup>()!.Stretches = false;
            row.Get<RowGroup>()!.Alignment = new(0, 0.5f);
            buildingNameText = row.Text("", Theme.Heading with { Size = 20, Wraps = false });
            buildingNameText.Object.Sized(grow: 1);
            row.IconButton(Style.See, "info", OpenSubMenu, 36, "about");
        }, Theme.Gap);
        card.Row(row =>
        {
            row.Icon("tools", 26);
            row.Text(new LocalizedText(Texts.Base, "upgrading"), Theme.Label).Object.Sized(grow: 1);
            timeToRise = row.Timer(118);
        }, Theme.Gap, name: "upgrade").Centred();
        collectView = card.Column(column =>
        {
            column.Row(row =>
            {
                collectCurrentAmount = row.Text("", Theme.Number with { Size = 19 });
                collectPerMinute = row.Text("", Theme.Label with { Size = 14, Wraps = false });
            }, Theme.Gap).Centred();
            column.Row(row =>
            {
                row.Text(CityText("income_ready_in"), Theme.Label).Object.Sized(grow: 1);
                timeToCollect = row.Timer(118);
            }, Theme.Gap).Centred();
        }, 4);
        maintenanceView = card.Column(column => repairCurrentAmount = column.Text("", Theme.Number with { Size = 19 }));
        repairButton = card.CostButton("", name: "mend");
        repairButton.buttonUI.OnEnter();
    }

    void SubPages(SceneObject home) => home.Add<UISubPagesController>(controller =>
    {
        controller.ownerPage = radialMenuPage;
        controller.listenToGlobalEvents = true;
        controller.controlledPages = [SubPage(collectView, CollectView), SubPage(maintenanceView, MaintenanceView)];
    });

    void ShowRing(BuildingView building)
    {
        ring.Surround(building);
        ringTransition.DoTween(true);
    }

    void HideRing() => ringTransition.DoTween(false);
}
