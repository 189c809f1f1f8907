namespace Vantor;

partial class HaulShopBuildingMenu
{
    const float PanelWidth = 500, PanelHeight = 186, ArrowSize = 72, KeysSize = 230, CrateSize = 44;

    /// <summary>Number of lines that are created to separate slots. No car has more slots.</summary>
    const int MaxSlotLines = 40;

    public static HaulShopBuildingMenu Build(SceneObject canvas, HaulShopController shop)
    {
        var root = canvas.Child("haul_shop").FillParent();
        var transition = root.AddFadeTransition();
        root.Add<RoomPage>(page => page.transitions = [transition]);
        return root.Add<HaulShopBuildingMenu>(menu =>
        {
            menu.haulShopController = shop;
            menu.previousPageUpgrade = BuildingInteriors.GetPageName(BuildingType.HAULSHOP);
            menu.BuildHeader(root, new(Texts.Buildings, "haulshop_building_name"));
            menu.leftButton = root.IconButton(ButtonStyle.See, "left", null, ArrowSize, "previous car");
            menu.leftButton.Object.PinAt(new(0, 0.5f), new(ArrowSize), new(Theme.SpacingXL, 0));
            menu.rightButton = root.IconButton(ButtonStyle.See, "right", null, ArrowSize, "next car");
            menu.rightButton.Object.PinAt(new(1, 0.5f), new(ArrowSize), new(-Theme.SpacingXL, 0));

            var panel = root.Card(Theme.QuietEdge, new(PanelWidth, PanelHeight), name: "car")
                .PinAt(new(0.5f, 0), new(PanelWidth, PanelHeight), new(0, Theme.SpacingL));
            var column = panel.Column(null, Theme.SpacingS, new Insets(Theme.SpacingM)).FillParent();
            var cell = column.Add<UICarCell>(car =>
            {
                car.txtName = column.Text("", Theme.Heading with { Align = TextAlign.Centre });
                car.fillBar = column.AnimatedBar(Theme.Orange, Theme.OrangeBelow, 32);
                car.slotLines = [.. Enumerable.Range(0, MaxSlotLines).Select(_ => BuildSlotLine(car.fillBar.Object))];
            });
            cell.fillBar.text = cell.fillBar.Object.Text("", Theme.TextOnPicture with { Size = 20 });
            cell.fillBar.text.Object.FillParent();
            // adds the picture of a crate, because the slot numbers would look like a date without it
            cell.fillBar.Object.Icon("inventory", CrateSize).Object.PinAt(new(0, 0.5f), new(CrateSize), new(-4, 2));
            menu.carCell = cell;
            menu.keys = root.Picture(Icons.Portrait("car_keys"), KeysSize).Object.PinAt(new(0.5f), new(KeysSize), new(0, 60));
            menu.keys.Add<TextureLayer>();
            menu.keys.ActiveSelf = false;

            AddState<SelectedCarHaulShopState>(HaulShopCarState.Selected, static (state, row) =>
            {
                state.note = row.Text(new LocalizedText(Texts.HaulShop, "in_use"), Theme.Heading with { Size = 17, Align = TextAlign.Centre });
                state.upgradeButton = row.CostButton("", width: 236, name: "enlarge");
            });
            AddState<UnselectedCarHaulShopState>(HaulShopCarState.Unselected, static (state, row) =>
            {
                state.selectCarButton = row.ActionButton(ButtonStyle.Go, new LocalizedText(Texts.HaulShop, "use_it"), width: 176, name: "drive");
                state.upgradeCarButton = row.CostButton("", width: 236, name: "enlarge");
            });
            AddState<BlockCarHaulShopState>(HaulShopCarState.Blocked, static (state, row) =>
            {
                row.Icon("lock", 32);
                state.txtLevelLock = row.Text("", Theme.Heading);
            });
            AddState<BuyCarHaulShopState>(HaulShopCarState.Buy, static (state, row) =>
            {
                state.buyCostButton = row.CostButton("", width: 260, name: "buy");
                state.payButton = row.IAPButton(260);
            });

            void AddState<T>(HaulShopCarState key, Action<T, SceneObject> addContent) where T : HaulShopStateBase, new()
            {
                var row = column.Row(null, Theme.SpacingM, name: key.ToString()).SetSize(height: Theme.ButtonHeight).CentreChildren();
                row.Get<RowLayout>()!.Alignment = new(0.5f);
                row.ActiveSelf = false;
                menu.stateMachineHaulShop.AddState(key, row.Add<T>(state =>
                {
                    state.uiCarCell = cell;
                    addContent(state, row);
                }));
            }
        });
    }

    static Rect BuildSlotLine(SceneObject bar)
    {
        var mark = bar.Child("mark");
        mark.FillParent();
        mark.Rect!.SizeDelta = new(2, -8);
        mark.Add<BoxGraphic>(static shape => shape.Style = BoxStyle.Plain with { Fill = Theme.OrangeEdge.WithAlpha(0.3f) });
        return mark.Rect;
    }
}
