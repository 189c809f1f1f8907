namespace Vantor;

partial class HaulShopBuildingMenu
{
    const float PanelWidth = 500, PanelHeight = 186, ArrowSize = 72, CarKeysSize = 128, CrateSize = 44, UpgradeButtonWidth = 236, BuyButtonWidth = 260;

    /// <summary>Number of lines that are created to separate slots. No car has more slots.</summary>
    const int MaxSlotLines = 40;

    /// <summary>Creates the haul shop's page.</summary>
    /// <param name="shop">The 3D room behind the page.</param>
    public static HaulShopBuildingMenu Build(SceneObject canvas, HaulShopController shop)
    {
        var root = canvas.AddChild("haul_shop").FillParent();

        // the page fades in and out
        var fade = root.AddFadeTransition();
        root.Add<RoomPage>(page => page.transitions = [fade]);

        return root.Add<HaulShopBuildingMenu>(menu =>
        {
            menu.haulShopController = shop;

            // after an upgrade of the building, the player returns to this page
            menu.previousPageUpgrade = BuildingPageRegistry.GetPageName(BuildingType.HAULSHOP);
            menu.BuildContent(root);
        });
    }

    /// <summary>The middle of the windscreen of a car on the turntable.</summary>
    static readonly Vector3 cabPosition = new(-1.4f, 1.5f, 0.6f);

    /// <summary>The place where the keys appear, relative to the centre of the screen. It is beside the car's roof.</summary>
    static readonly Vector2 keysPosition = new(330, 130);

    void BuildContent(SceneObject root)
    {
        this.AddHeader(root, new(TextTables.Buildings, "haulshop_building_name"));

        // two arrows at the edges of the screen; Initialize connects them with the cars
        leftButton = root.AddIconButton(ButtonStyle.Navigation, "left", size: ArrowSize, name: "previous car");
        leftButton.PinAt(Anchor.Left, size: new(ArrowSize), offset: new(Theme.SpacingXL, 0));
        rightButton = root.AddIconButton(ButtonStyle.Navigation, "right", size: ArrowSize, name: "next car");
        rightButton.PinAt(Anchor.Right, size: new(ArrowSize), offset: new(-Theme.SpacingXL, 0));

        var panel = root.AddCard(Theme.NeutralEdge, new(PanelWidth, PanelHeight), name: "car")
            .PinAt(Anchor.Bottom, size: new(PanelWidth, PanelHeight), offset: new(0, Theme.SpacingL));
        carPanel = panel.Add<CanvasGroup>();
        var carColumn = panel.AddColumn(spacing: Theme.SpacingS, padding: new Insets(Theme.SpacingM)).FillParent();
        carCell = BuildCarCell(carColumn);
        BuildCarKeys(root);
        BuildStateRows(carColumn);
    }

    /// <summary>Creates the picture of the car keys. It is visible only while they fly.</summary>
    void BuildCarKeys(SceneObject root)
    {
        var picture = root.AddPicture(Icons.GetModelPicture("car_keys"), CarKeysSize);
        carKeys = picture.Object.PinAt(Anchor.Centre, size: new(CarKeysSize), offset: keysPosition);
        carKeys.IsActiveSelf = false;

        // lets the keys swing and grow without being painted again in each frame
        carKeys.Add<CachedUiLayer>();
    }

    /// <summary>Creates the car's name and the bar with its slots.</summary>
    static UICarCell BuildCarCell(SceneObject column)
    {
        var name = column.AddEmptyText(Theme.Heading with { Align = TextAlign.Centre });
        var slotBar = column.AddAnimatedProgressBar(Theme.Orange, Theme.OrangeBottom, height: 32);
        var slotLines = new AnchoredRect[MaxSlotLines];
        for (var index = 0; index < MaxSlotLines; index++)
            slotLines[index] = BuildSlotLine(slotBar.Object);
        slotBar.text = slotBar.Object.AddEmptyText(Theme.TextOnPicture with { FontSize = 20 });
        slotBar.text.FillParent();

        // a crate at the left end of the bar, because the numbers of slots would look like a date without it
        slotBar.Object.AddIcon("inventory", CrateSize).PinAt(Anchor.Left, size: new(CrateSize), offset: new(-4, 2));

        return column.Add<UICarCell>(cell =>
        {
            cell.txtName = name;
            cell.fillBar = slotBar;
            cell.slotSeparators = slotLines;
        });
    }

    /// <summary>Creates a thin vertical line on the bar. <see cref="UICarCell"/> moves it to the border between two slots.</summary>
    static AnchoredRect BuildSlotLine(SceneObject bar)
    {
        var line = bar.AddChild("mark");
        line.FillParent();
        line.Rect!.SizeDelta = new(2, -8); // 2 units wide, and 8 units shorter than the height of the bar
        line.Add<BoxGraphic>(static shape => shape.Style = BoxStyle.Plain with { FillColour = Theme.OrangeEdge.WithAlpha(0.3f) });
        return line.Rect;
    }

    /// <summary>Creates a row of texts and buttons for each state that a car can have.</summary>
    void BuildStateRows(SceneObject column)
    {
        BuildStateRow<SelectedCarHaulShopState>(column, HaulShopCarState.Selected, static (state, row) =>
        {
            state.inUseText = row.AddText(new LocalizedText(TextTables.HaulShop, "in_use"), Theme.Heading with { FontSize = 17, Align = TextAlign.Centre });
            state.upgradeButton = AddUpgradeButton(row);
        });
        BuildStateRow<UnselectedCarHaulShopState>(column, HaulShopCarState.Unselected, static (state, row) =>
        {
            state.selectCarButton = row.AddActionButton(ButtonStyle.Accent, new LocalizedText(TextTables.HaulShop, "use_it"), width: 176, name: "drive");
            state.upgradeCarButton = AddUpgradeButton(row);
        });
        BuildStateRow<BlockCarHaulShopState>(column, HaulShopCarState.Blocked, static (state, row) =>
        {
            row.AddIcon("lock", 32);
            state.txtLevelLock = row.AddEmptyText(Theme.Heading);
        });
        BuildStateRow<BuyCarHaulShopState>(column, HaulShopCarState.Buy, static (state, row) =>
        {
            state.buyCostButton = row.AddCostButton("", width: BuyButtonWidth, name: "buy");
            state.realMoneyButton = row.AddIAPButton(BuyButtonWidth);
        });
    }

    /// <summary>Adds the button with which the player buys more slots for the car.</summary>
    static CostButtonUI AddUpgradeButton(SceneObject row) => row.AddCostButton("", width: UpgradeButtonWidth, name: "enlarge");

    /// <summary>Creates a row that is visible only while the page shows a car in the given state.</summary>
    /// <typeparam name="T">The component that fills the row for a car.</typeparam>
    /// <param name="buildRowContent">Adds the texts and buttons to the row, and stores them in the component.</param>
    void BuildStateRow<T>(SceneObject column, HaulShopCarState carState, Action<T, SceneObject> buildRowContent) where T : HaulShopStateBase, new()
    {
        var row = column.AddRow(spacing: Theme.SpacingM, name: carState.ToString()).SetSize(height: Theme.ButtonHeight).AlignChildren(Anchor.Centre);
        row.IsActiveSelf = false;

        var rowComponent = row.Add<T>(component =>
        {
            component.uiCarCell = carCell;
            buildRowContent(component, row);
        });
        stateMachineHaulShop.AddState(carState, rowComponent);
    }
}
