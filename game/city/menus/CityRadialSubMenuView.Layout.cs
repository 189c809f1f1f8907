using static Vantor.CityPanelFactory;
using static Vantor.BuildingMenuPartFactory;

namespace Vantor;

public partial class CityRadialSubMenuView
{
    const float CardWidth = 316;

    RadialMenuLayout buttonRing = null!;
    BaseTransition buttonRingTransition = null!;
    SceneObject collectView = null!, maintenanceView = null!;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("building menu").FillParent();
        return root.Add<CityRadialSubMenuView>(view => view.BuildPage(root)).radialMenuPage;
    }

    void BuildPage(SceneObject parent)
    {
        var window = parent.AddChild("window").FillParent();
        buttonRingTransition = window.AddScaleAndFadeTransition();

        var closeArea = AddInvisibleCloseButton(window, HandleCityTap);
        closeArea.Object.Add<BackButtonUI>(back => back.button = closeArea);

        // the buttons are arranged in front of the building, and the card with its name above it
        buttonRing = window.Add<RadialMenuLayout>(ring =>
        {
            ring.buttonParent = window.AddChild("ring");
            ring.buildingCard = window.AddChild("card");
        });
        AddButtons(buttonRing.buttonParent);
        BuildCard(buttonRing.buildingCard);

        radialMenuPage = parent.Add<UIPage>(page => page.showOn = [CityPages.BuildingRadialMenu]);
        radialMenuPage.onEnterPage.Add(Fill).Add(static () => HelperCore.TriggerAudio(AudioList.BUILDING_MENU_OPEN));
        radialMenuPage.onExitPage.Add(HideRing).Add(static () => HelperCore.TriggerAudio(AudioList.BUILDING_MENU_CLOSE));
        AddSubPages(parent);
    }

    /// <summary>Adds all buttons that the menu can have. Each time the menu opens, only those are shown that the building offers then.</summary>
    void AddButtons(SceneObject buttonParent)
    {
        // the buttons are arranged around this object, so its own size doesn't matter
        buttonParent.Rect!.PlaceAtAnchor(Anchor.Centre, size: new(10));
        AddButtonBackgrounds(buttonParent);

        enterButton = buttonParent.AddRadialMenuButton(ButtonStyle.Accent, "enter", GetCityText("enter"), EnterBuilding);
        enterButton.GetInBranch<ButtonUI>(withInactive: true)!.PressOnEnterKey();
        enterNotifyObj = enterButton.AddExclamationBadge();

        upgradeButton = buttonParent.AddRadialMenuButton(ButtonStyle.Primary, "arrow_up", new(TextTables.Common, "upgrade_button"), EnterUpgrade);
        upgradeNotifyObj = upgradeButton.AddExclamationBadge();

        customizeButton = buttonParent.AddRadialMenuButton(ButtonStyle.Navigation, "edit", GetCityText("customise"), EnterCustomize);
        customizeNotifyObj = customizeButton.AddExclamationBadge();

        archiveButton = buttonParent.AddRadialMenuButton(ButtonStyle.Dark, "archive", GetCityText("put_away"), ArchiveBuilding);
        buttonRing.buttonSlots = [enterButton, upgradeButton, customizeButton, archiveButton];
    }

    /// <summary>Adds a wide background, and a small one for a menu with only two buttons. Both stop taps between the buttons from reaching the city.</summary>
    void AddButtonBackgrounds(SceneObject buttonParent)
    {
        buttonRing.buttonBackground = buttonParent.AddChild("wide background");
        buttonRing.buttonBackground.Add<BoxGraphic>(static shape => shape.Style = Theme.Pill);

        buttonLayout = buttonParent.AddChild("ground");
        buttonLayout.Add<BoxGraphic>(static shape => shape.Style = Theme.Pill);
        buttonLayout.Rect!.PlaceAtAnchor(Anchor.Centre, RadialMenuLayout.TwoButtonsBackgroundSize, RadialMenuLayout.TwoButtonsBackgroundOffsetFromCentre);
    }

    /// <summary>Builds the card with the building's name. The parts below it are only shown when they apply.</summary>
    void BuildCard(SceneObject card)
    {
        AddCardBackground(card);
        card.AddRow(BuildNameRow, Theme.SpacingXS);
        card.AddRow(BuildUpgradeRow, Theme.SpacingXS, name: "upgrade").CentreChildrenVertically();
        collectView = card.AddColumn(BuildIncomePart, spacing: 4);
        AddRepairPart(card);
    }

    /// <summary>Adds the income that a damaged building has produced so far, and below it the price of the repair.</summary>
    void AddRepairPart(SceneObject card)
    {
        maintenanceView = card.AddColumn();
        repairCurrentAmount = maintenanceView.AddEmptyText(Theme.Number with { FontSize = 19 });
        repairButton = card.AddCostButton("", name: "mend");
        repairButton.buttonUI.PressOnEnterKey();
    }

    /// <summary>Gives the card a background, and a height that grows upwards with its content.</summary>
    static void AddCardBackground(SceneObject card)
    {
        card.Rect!.PlaceAtAnchor(Anchor.Centre, size: new(CardWidth, 60));
        card.Rect.Pivot = Anchor.Bottom;
        card.Add<BoxGraphic>(static shape => shape.Style = Theme.Panel with { CornerRadius = 20, EdgeHeight = 5, ShadowWidth = 18 });
        card.Add<ColumnLayout>(static column =>
        {
            column.Padding = new Insets(Theme.SpacingM, Theme.SpacingS, Theme.SpacingM, Theme.SpacingM);
            column.Spacing = Theme.SpacingXS;
        });
        card.Add<AutoSize>(static fit => fit.FitsHeightToContent = true);
    }

    void BuildNameRow(SceneObject row)
    {
        row.CentreChildrenVertically();
        buildingNameText = row.AddEmptyText(Theme.Heading with { FontSize = 20, Wraps = false });
        buildingNameText.Object.SetSize(grow: 1);
        row.AddIconButton(ButtonStyle.Navigation, "info", OpenSubMenu, 36, "about");
    }

    void BuildUpgradeRow(SceneObject row)
    {
        row.AddIcon("tools", 26);
        row.AddText(new LocalizedText(TextTables.Common, "upgrading"), Theme.Label).Object.SetSize(grow: 1);
        upgradeTimer = row.AddTimer(width: 118);
    }

    /// <summary>Builds the part that shows the building's income, and when it is ready.</summary>
    void BuildIncomePart(SceneObject column)
    {
        column.AddRow(row =>
        {
            collectCurrentAmount = row.AddEmptyText(Theme.Number with { FontSize = 19 });
            collectPerMinute = row.AddEmptyText(Theme.Label with { FontSize = 14, Wraps = false });
        }, Theme.SpacingXS).CentreChildrenVertically();
        column.AddRow(row =>
        {
            row.AddText(GetCityText("income_ready_in"), Theme.Label).Object.SetSize(grow: 1);
            timeToCollect = row.AddTimer(width: 118);
        }, Theme.SpacingXS).CentreChildrenVertically();
    }

    void AddSubPages(SceneObject parent) => parent.Add<UISubPagesController>(controller =>
    {
        controller.ownerPage = radialMenuPage;
        controller.listenToGlobalEvents = true;
        controller.controlledPages = [MakeSubPage(collectView, IncomeSubPage), MakeSubPage(maintenanceView, MaintenanceSubPage)];
    });

    void ShowRing(BuildingView building)
    {
        buttonRing.ArrangeAroundBuilding(building);
        buttonRingTransition.Show();
    }

    void HideRing() => buttonRingTransition.Hide();
}
