namespace Vantor;

partial class HaulShopBuildingMenu
{
    const float PanelWidth = 500, PanelHeight = 186, ArrowSize = 72, CarKeysSize = 230, CrateSize = 44;

    /// <summary>Number of lines that are created to separate slots. No car has more slots.</summary>
    const int MaxSlotLines = 40;

    public static HaulShopBuildingMenu Build(SceneObject canvas, HaulShopController shop)
    {
        var root = canvas.AddChild("haul_shop").FillParent();
        var transition = root.AddFadeTransition();
        root.Add<RoomPage>(page => page.transitions = [transition]);
        return root.Add<HaulShopBuildingMenu>(menu =>
        {
            menu.haulShopController = shop;
            menu.previousPageUpgrade = BuildingPageRegistry.GetPageName(BuildingType.HAULSHOP);
            menu.AddHeader(root, new(TextTables.Buildings, "haulshop_building_name"));
            menu.leftButton = root.AddIconButton(ButtonStyle.Navigation, "left", null, ArrowSize, "previous car");
            menu.leftButton.PinAt(Anchor.Left, size: new(ArrowSize), offset: new(Theme.SpacingXL, 0));
            menu.rightButton = root.AddIconButton(ButtonStyle.Navigation, "right", null, ArrowSize, "next car");
            menu.rightButton.PinAt(Anchor.Right, size: new(ArrowSize), offset: new(-Theme.SpacingXL, 0));

            var panel = root.AddCard(Theme.NeutralEdge, new(PanelWidth, PanelHeight), name: "car")
                .PinAt(Anchor.Bottom, size: new(PanelWidth, PanelHeight), offset: new(0, Theme.SpacingL));
            var column = panel.AddColumn(null, Theme.SpacingS, new Insets(Theme.SpacingM)).FillParent();
            var cell = column.Add<UICarCell>(car =>
            {
                car.txtName = column.AddText("", Theme.Heading with { Align = TextAlign.Centre });
                car.fillBar = column.AddAnimatedProgressBar(Theme.Orange, Theme.OrangeBottom, 32);
                car.slotSeparators = [.. Enumerable.Range(0, MaxSlotLines).Select(_ => BuildSlotLine(car.fillBar.Object))];
            });
            cell.fillBar.text = cell.fillBar.Object.AddText("", Theme.TextOnPicture with { FontSize = 20 });
            cell.fillBar.text.FillParent();

            // adds the picture of a crate, because the slot numbers would look like a date without it
            cell.fillBar.Object.AddIcon("inventory", CrateSize).PinAt(Anchor.Left, size: new(CrateSize), offset: new(-4, 2));
            menu.carCell = cell;
            menu.carKeys = root.AddPicture(Icons.GetPortrait("car_keys"), CarKeysSize).Object.PinAt(Anchor.Centre, size: new(CarKeysSize), offset: new(0, 60));
            menu.carKeys.Add<CachedUiLayer>();
            menu.carKeys.IsActiveSelf = false;

            AddState<SelectedCarHaulShopState>(HaulShopCarState.Selected, static (state, row) =>
            {
                state.inUseText = row.AddText(new LocalizedText(TextTables.HaulShop, "in_use"), Theme.Heading with { FontSize = 17, Align = TextAlign.Centre });
                state.upgradeButton = row.AddCostButton("", width: 236, name: "enlarge");
            });
            AddState<UnselectedCarHaulShopState>(HaulShopCarState.Unselected, static (state, row) =>
            {
                state.selectCarButton = row.AddActionButton(ButtonStyle.Accent, new LocalizedText(TextTables.HaulShop, "use_it"), width: 176, name: "drive");
                state.upgradeCarButton = row.AddCostButton("", width: 236, name: "enlarge");
            });
            AddState<BlockCarHaulShopState>(HaulShopCarState.Blocked, static (state, row) =>
            {
                row.AddIcon("lock", 32);
                state.txtLevelLock = row.AddText("", Theme.Heading);
            });
            AddState<BuyCarHaulShopState>(HaulShopCarState.Buy, static (state, row) =>
            {
                state.buyCostButton = row.AddCostButton("", width: 260, name: "buy");
                state.realMoneyButton = row.AddIAPButton(260);
            });

            void AddState<T>(HaulShopCarState key, Action<T, SceneObject> addContent) where T : HaulShopStateBase, new()
            {
                var row = column.AddRow(null, Theme.SpacingM, name: key.ToString()).SetSize(height: Theme.ButtonHeight).CentreChildren();
                row.Get<RowLayout>()!.Alignment = new(0.5f);
                row.IsActiveSelf = false;
                menu.stateMachineHaulShop.AddState(key, row.Add<T>(state =>
                {
                    state.uiCarCell = cell;
                    addContent(state, row);
                }));
            }
        });
    }

    static AnchoredRect BuildSlotLine(SceneObject bar)
    {
        var mark = bar.AddChild("mark");
        mark.FillParent();
        mark.Rect!.SizeDelta = new(2, -8);
        mark.Add<BoxGraphic>(static shape => shape.Style = BoxStyle.Plain with { FillColour = Theme.OrangeEdge.WithAlpha(0.3f) });
        return mark.Rect;
    }
}
