using static Vantor.UI.Kit.KitLocalization;

namespace Vantor.UI.Kit;

/// <summary>A sample page that shows every element of the interface kit in all its states.</summary>
static class UiKitTestScene
{
    const float ColumnWidth = 596;

    public static void Build(Scene scene)
    {
        var canvas = Canvas.Create("kit");
        var background = canvas.Object.AddChild("ground");
        background.Rect!.FillParent();
        background.Add<BoxGraphic>(shape => shape.Style =
            BoxStyle.Plain with { FillColour = Colour.FromHex("A9D2E4"), GradientBottomColour = Colour.FromHex("7FB4CF") });
        var scrollView = background.AddScrollView(static content => content.AddRow(BuildColumns, Theme.SpacingL),
            padding: new Insets(Theme.SpacingXL, Theme.SpacingL));
        scrollView.Rect.FillParent();
        UiKitPageSamples.BuildSamplePopups();
    }

    static void BuildColumns(SceneObject row)
    {
        row.AddColumn(BuildLeftColumn, Theme.SpacingL, name: "left").SetSize(ColumnWidth);
        row.AddColumn(BuildRightColumn, Theme.SpacingL, name: "right").SetSize(ColumnWidth);
    }

    static void BuildLeftColumn(SceneObject column)
    {
        column.AddSection("buttons", AddButtons);
        column.AddSection("menu_buttons", UiKitMenuButtonSamples.Build);
        column.AddSection("cards", AddCards);
        column.AddSection("pages", UiKitPageSamples.BuildSamplePagesAndButtons);
        column.AddSection("bars", AddBarsAndBadges);
        column.AddSection("progress", UiKitProgressBarSamples.Build);
        column.AddSection("dragging", AddDragItems);
        column.AddSection("slots", ItemSlotTestScene.BuildSlots);
        column.AddSection("more_slots", ItemSlotTestScene.BuildLockedSlots);
        column.AddSection("rows", UiKitRowListSamples.Build);
        column.AddSection("list", static panel => panel.AddCellList<UiKitPlayerListSample>(height: 300));
    }

    static void BuildRightColumn(SceneObject column)
    {
        column.AddSection("texts", AddTexts);
        column.AddSection("amounts", UiKitRewardSamples.Build);
        column.AddSection("controls", AddControls);
        column.AddSection("prices", AddPrices);
        column.AddSection("timers", AddTabsAndTimers);
        column.AddSection("words", UiKitTextSamples.Build);
        column.AddSection("people", UiKitPortraitAndAnimationSamples.BuildCharacterPortraits);
        column.AddSection("answers", UiKitPortraitAndAnimationSamples.BuildAnimations);
        column.AddSection("shades", UiKitVisualEffectSamples.Build);
        column.AddSection("carousel", UiKitCarouselSample.AddCarousel);
        column.AddSection("grid", AddItemGrid);
    }

    static void AddSection(this SceneObject column, string titleKey, Action<SceneObject> build) =>
        column.AddPanel(GetUiKitText(titleKey), build, ColumnWidth);

    static void AddButtons(SceneObject panel)
    {
        panel.AddRow(row =>
        {
            row.AddButton(ButtonStyle.Accent, GetUiKitText("auctions"), width: 170);
            row.AddButton(ButtonStyle.Primary, GetUiKitText("bid"), width: 170);
            row.AddButton(ButtonStyle.Navigation, GetUiKitText("inspect"), width: 170);
        });
        panel.AddRow(row =>
        {
            row.AddButton(ButtonStyle.Secondary, GetUiKitText("not_now"), width: 170);
            row.AddButton(ButtonStyle.Close, GetUiKitText("throw_away"), width: 170);
            row.AddButton(ButtonStyle.Primary, GetUiKitText("sold_out"), width: 170).IsInteractable = false;
        });
        panel.AddRow(row =>
        {
            foreach (var icon in new[] { "settings", "map", "hammer", "search", "truck", "edit" })
                row.AddIconButton(ButtonStyle.Navigation, icon);
            row.AddIconButton(ButtonStyle.Accent, "forward");
            row.AddIconButton(ButtonStyle.Primary, "plus");
        });
    }

    static void AddCards(SceneObject panel)
    {
        var row = panel.AddRow();
        AddItemCard(row, nameKey: "lamp", pictureName: "reading_lamp", Rarity.COMMON);
        AddItemCard(row, nameKey: "guitar", pictureName: "acoustic_guitar", Rarity.UNCOMMON);
        AddItemCard(row, nameKey: "clock", pictureName: "grandfather_clock", Rarity.RARE);
        AddItemCard(row, nameKey: "camera", pictureName: "folding_camera", Rarity.EPIC);
        AddItemCard(row, nameKey: "crown", pictureName: "royal_crown", Rarity.LEGENDARY);
    }

    static void AddItemCard(SceneObject row, string nameKey, string pictureName, Rarity rarity) =>
        row.AddCard(HelperConvertAndFormat.GetRarityColor(rarity), new(96, 128), card =>
        {
            card.AddPicture(Icons.GetModelPicture(pictureName), 78).PinAt(Anchor.Top, size: new(78), offset: new(0, -8));
            card.AddText(GetUiKitText(nameKey), Theme.CardName).PinAt(Anchor.Bottom, size: new(88, 24), offset: new(0, 12));
        });

    static void AddBarsAndBadges(SceneObject panel)
    {
        panel.AddProgressBar(fraction: 0.7f, Theme.Orange, Theme.OrangeBottom);
        panel.AddProgressBar(fraction: 0.35f, Theme.Green, Theme.GreenBottom, height: 14);
        panel.AddRow(row =>
        {
            row.AddAmountPill("sc", width: 160, amount: HelperConvertAndFormat.FormatNumber(128_450), onPlusClick: () => { });
            row.AddAmountPill("hc", width: 130, amount: "320", onPlusClick: () => { });
            row.AddAmountPill("energy", width: 130, amount: "18/25");
        }, Theme.SpacingM, new Insets(Theme.SpacingXS, 0));

        var badgeRow = panel.AddRow();
        AddSquareButton(badgeRow, "tasks", badge: "3");
        AddSquareButton(badgeRow, "league");
        AddSquareButton(badgeRow, "season", badge: "1");
        AddSquareButton(badgeRow, "daily");
    }

    static void AddSquareButton(SceneObject row, string icon, string? badge = null)
    {
        var button = row.AddBoxButton(Theme.GetButtonStyle(ButtonStyle.Secondary).Box, onClick: null, icon,
            face => face.AddIcon(icon).Object.PinAt(Anchor.Centre, size: new(40)));
        button.Object.SetSize(70, 70);
        if (badge is not null)
            button.Object.AddNumberBadge(badge);
    }

    /// <summary>Adds three empty slots, and below them a list of cards that can be dragged into the slots.</summary>
    static void AddDragItems(SceneObject panel)
    {
        var slotRow = panel.AddRow();
        for (var index = 0; index < 3; index++)
            slotRow.AddSunkenPanel(height: 112, name: $"slot {index}").SetSize(96).Add<DropSlot>();

        string[] pictureNames = ["teddy_bear", "snow_globe", "pocket_watch", "toy_train", "jade_frog", "royal_orb", "table_radio", "knight_helmet"];
        panel.AddScrollView(list =>
        {
            foreach (var pictureName in pictureNames)
                AddDraggableCard(list, pictureName);
        }, height: 112 + Theme.SpacingM, isHorizontal: true, padding: new Insets(0, 0, 0, Theme.SpacingM));
    }

    static void AddDraggableCard(SceneObject list, string pictureName)
    {
        // a dragged card leaves the list, which would cut it off at its edge
        var canvas = list.GetInParents<Canvas>()!.Object;
        list.AddCard(Theme.NeutralEdge, new(96, 112), card =>
        {
            card.AddPicture(Icons.GetModelPicture(pictureName), 84).PinAt(Anchor.Centre, size: new(84), offset: new(0, 2));
            card.Add<DraggableElement>(element =>
            {
                element.ParentWhileDragged = canvas;
                element.Released = slot => DropCard(element, slot);
            });
        }, pictureName);
    }

    /// <summary>Puts a card into an empty slot. If there is none below it, lets it fly back.</summary>
    static void DropCard(DraggableElement card, DropSlot? slot)
    {
        var isSlotFree = slot is not null && slot.Object.GetInBranch<DraggableElement>() is null;
        if (isSlotFree)
            card.MoveInto(slot!.Object);
        else
            card.FlyToOrigin();
    }

    /// <summary>Adds a text in each style, and two lines of amounts with icons.</summary>
    static void AddTexts(SceneObject panel)
    {
        panel.AddHeading(GetUiKitText("unit"));
        panel.AddText(GetUiKitText("long_text"));
        panel.AddLabel(GetUiKitText("estimate"));
        var coinIcon = HelperConvertAndFormat.GetTextIcon(EnumIcons.SC);
        panel.AddNumber($"{HelperConvertAndFormat.FormatNumber(2400)} – {HelperConvertAndFormat.FormatNumber(3100)} {coinIcon}");

        (EnumIcons Icon, int Amount)[] balances = [(EnumIcons.SC, 850), (EnumIcons.HC, 12), (EnumIcons.ENERGY, 5),
            (EnumIcons.BUS_TICKET, 2), (EnumIcons.EXPERIENCE, 40), (EnumIcons.BRICK, 3), (EnumIcons.CEMENT, 8)];
        panel.AddText(string.Join("   ", balances.Select(static balance => $"{HelperConvertAndFormat.GetTextIcon(balance.Icon)} {balance.Amount}")));

        // these numbers are the icons of three mystery boxes and four cars
        panel.AddText("<sprite=32> 1   <sprite=33> 1   <sprite=34> 1   <sprite=35>   <sprite=36>   <sprite=37>   <sprite=38>");
    }

    static void AddControls(SceneObject panel)
    {
        panel.AddRow(row =>
        {
            row.AddToggle(GetUiKitText("sound"), isOn: true);
            row.AddToggle(GetUiKitText("music"), isOn: false);
        }, spacing: Theme.SpacingXL);
        panel.AddSlider(value: 0.6f);
        panel.AddRow(row =>
        {
            row.AddTextField(GetUiKitText("your_name"), width: 262, maxLength: 24);
            row.AddDropdown([GetUiKitText("newest_first"), GetUiKitText("dearest_first"), GetUiKitText("rarest_first"), GetUiKitText("by_name"),
                GetUiKitText("by_category"), GetUiKitText("by_condition"), GetUiKitText("oldest_first")], width: 262, name: "sorting");
        });
    }

    /// <summary>Adds buttons that have a price, are free, or show an ad, and below them a row of prices. Nothing is bought.</summary>
    static void AddPrices(SceneObject panel)
    {
        // the player can pay the price of the first button, but not that of the second one
        GameData.Wallet.Coins = 1000;
        panel.AddRow(row =>
        {
            row.AddCostButton(GetUiKitText("buy"), CoinPrice(850), action: static () => { }, width: 170);
            row.AddCostButton(GetUiKitText("buy"), CoinPrice(1200), action: static () => { }, width: 170);
            row.AddCostButton(GetUiKitText("open"), CoinPrice(850), action: static () => { }, width: 170).SetIsFreeButton();
        });
        panel.AddRow(row =>
        {
            row.AddAdButton(GetUiKitText("hurry_up"), AdLocationIds.HurryConstruction, width: 200);

            var buttonWithPriceAndAd = row.AddCostAndAdButton("look", width: 200);
            buttonWithPriceAndAd.FillButton(preConditionCallback: null, onFullAdWatchedCallback: static _ => { },
                GetUiKitText("look"), CoinPrice(50), AdLocationIds.CollectAllIncome);
        });
        panel.AddCostsGrid().Fill([CoinPrice(1200), MaterialPrice(CurrencyType.BRICK, 12), MaterialPrice(CurrencyType.GLASS, 3)]);

        static CostData CoinPrice(int price) => new() { currencyType = EnumType.CURRENCY, currencySubType = CurrencyType.SC, price = price };

        static CostData MaterialPrice(CurrencyType type, int price) =>
            new() { currencyType = EnumType.MATERIAL, currencySubType = type, price = price };
    }

    /// <summary>Adds four tabs, of which the last one is locked, two timers, and a progress bar that each tab fills to another value.</summary>
    static void AddTabsAndTimers(SceneObject panel)
    {
        var tabs = panel.AddTabs(("all", GetUiKitText("all")), ("items", GetUiKitText("items")),
            ("materials", GetUiKitText("materials")), ("frames", GetUiKitText("frames")));
        tabs.tabs[3].SetTabState(Tab.TabState.LOCKED, force: true);

        panel.AddRow(row =>
        {
            var now = GameTimeController.GetServerCurrentTime();
            row.AddTimer().SetTimer(now.AddSeconds(95));
            row.AddTimer(isOnDarkBackground: true).SetTimer(now.AddHours(5));
        });

        // the first tab fills the bar to 3 of 10, the second one to 6, and the third one to 9
        var bar = panel.AddProgressBarWithText(Theme.Green, Theme.GreenBottom);
        bar.SetValues(currentValue: 0, totalValue: 10);
        tabs.onSelectTabChange.Add(tab => bar.SetValues(currentValue: 3 * (tabs.GetTabIndex(tab) + 1), totalValue: 10));
    }

    static void AddItemGrid(SceneObject panel) => panel.AddCellList<UiKitItemGridSample>(height: 320, static grid =>
    {
        grid.cellSize = new(96, 112);
        grid.startAxisCellCount = 5;
        grid.startAxisSpacing = 8;
        grid.spacing = 12;
        grid.paddingHead = 6;
        grid.paddingTail = 12;
    }, name: "grid");
}
