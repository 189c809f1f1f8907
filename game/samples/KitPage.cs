using static Vantor.UI.Kit.KitLocalization;

namespace Vantor.UI.Kit;

/// <summary>A sample page that shows every element of the interface kit in all its states.</summary>
static class KitPage
{
    const float ColumnWidth = 596;

    public static void Build(Scene scene)
    {
        var canvas = Canvas.Create("kit");
        var background = canvas.Object.Child("ground");
        background.Rect!.Stretch();
        background.Add<BoxGraphic>(shape => shape.Style = BoxStyle.Plain with { Fill = Colour.FromHex("A9D2E4"), FillBelow = Colour.FromHex("7FB4CF") });
        var columns = background.Scroll(content => content.Row(row =>
        {
            row.Column(Left, Theme.SpacingL, name: "left").SetSize(ColumnWidth);
            row.Column(Right, Theme.SpacingL, name: "right").SetSize(ColumnWidth);
        }, Theme.SpacingL), padding: new Insets(Theme.SpacingXL, Theme.SpacingL));
        columns.Rect.Stretch();
        KitPageSection.BuildScreens();
    }

    static void Left(SceneObject column)
    {
        column.Section("buttons", Buttons);
        column.Section("menu_buttons", KitMenuButtonSection.Build);
        column.Section("cards", Cards);
        column.Section("pages", KitPageSection.Build);
        column.Section("bars", Bars);
        column.Section("progress", KitProgressSection.Build);
        column.Section("dragging", Dragging);
        column.Section("slots", SlotsPage.BuildInto);
        column.Section("more_slots", SlotsPage.BuildMore);
        column.Section("rows", KitRowSection.Build);
        column.Section("list", static panel => panel.CellList<KitList>(300));
    }

    static void Right(SceneObject column)
    {
        column.Section("texts", Texts);
        column.Section("amounts", KitRewardSection.Build);
        column.Section("controls", Controls);
        column.Section("prices", Prices);
        column.Section("timers", Gliding);
        column.Section("words", KitTextSection.Build);
        column.Section("people", KitAnimationSection.People);
        column.Section("answers", KitAnimationSection.Moving);
        column.Section("shades", KitDecorationSection.Build);
        column.Section("carousel", KitCarousel.Build);
        column.Section("grid", static panel => panel.CellList<KitGrid>(320, grid =>
        {
            grid.cellSize = new(96, 112);
            grid.startAxisCellCount = 5;
            grid.startAxisSpacing = 8;
            grid.spacing = 12;
            grid.paddingHead = 6;
            grid.paddingTail = 12;
        }, name: "grid"));
    }

    static void Section(this SceneObject column, string title, Action<SceneObject> build) => column.Panel(Say(title), build, ColumnWidth);

    static void Buttons(SceneObject panel)
    {
        panel.Row(row =>
        {
            row.Button(ButtonStyle.Go, Say("auctions"), width: 170);
            row.Button(ButtonStyle.Buy, Say("bid"), width: 170);
            row.Button(ButtonStyle.See, Say("inspect"), width: 170);
        });
        panel.Row(row =>
        {
            row.Button(ButtonStyle.Secondary, Say("not_now"), width: 170);
            row.Button(ButtonStyle.Close, Say("throw_away"), width: 170);
            row.Button(ButtonStyle.Buy, Say("sold_out"), width: 170).Interactable = false;
        });
        panel.Row(row =>
        {
            foreach (var icon in new[] { "settings", "map", "hammer", "search", "truck", "edit" })
                row.IconButton(ButtonStyle.See, icon);
            row.IconButton(ButtonStyle.Go, "forward");
            row.IconButton(ButtonStyle.Buy, "plus");
        });
    }

    static void Cards(SceneObject panel)
    {
        panel.Row(row =>
        {
            foreach (var (name, model, rarity) in new[]
            {
                (Say("lamp"), "reading_lamp", Rarity.COMMON), (Say("guitar"), "acoustic_guitar", Rarity.UNCOMMON),
                (Say("clock"), "grandfather_clock", Rarity.RARE),
                (Say("camera"), "folding_camera", Rarity.EPIC), (Say("crown"), "royal_crown", Rarity.LEGENDARY),
            })
                row.Card(HelperConvertAndFormat.GetRarityColor(rarity), new(96, 128), card =>
                {
                    card.Picture(Icons.Portrait(model), 78).Object.PinAt(new(0.5f, 1), new(78), new(0, -8));
                    card.Text(name, Theme.CardName).Object.PinAt(new(0.5f, 0), new(88, 24), new(0, 12));
                });
        });
    }

    static void Bars(SceneObject panel)
    {
        panel.Bar(0.7f, Theme.Orange, Theme.OrangeBelow);
        panel.Bar(0.35f, Theme.Green, Theme.GreenBelow, 14);
        panel.Row(row =>
        {
            row.Pill("sc", HelperConvertAndFormat.FormatNumber(128_450), 160, () => { });
            row.Pill("hc", "320", 130, () => { });
            row.Pill("energy", "18/25", 130);
        }, Theme.SpacingM, new Insets(Theme.SpacingXS, 0));
        panel.Row(row =>
        {
            foreach (var (icon, badge) in new[] { ("tasks", "3"), ("league", ""), ("season", "1"), ("daily", "") })
            {
                var button = row.PressableBox(Theme.GetButtonStyle(ButtonStyle.Secondary).Box, null, icon,
                    face => face.Icon(icon).Object.PinAt(new(0.5f), new(40)));
                button.Object.SetSize(70, 70);
                if (badge.Length > 0)
                    button.Object.Badge(badge);
            }
        });
    }

    static void Dragging(SceneObject panel)
    {
        var ground = panel.GetInParents<Canvas>()!.Object;
        panel.Row(slots =>
        {
            for (var index = 0; index < 3; index++)
                slots.SunkenPanel(height: 112, name: $"slot {index}").SetSize(96).Add<DropSlot>();
        });
        panel.Scroll(list =>
        {
            foreach (var model in (string[])["teddy_bear", "snow_globe", "pocket_watch", "toy_train", "jade_frog", "royal_orb", "table_radio", "knight_helmet"])
                list.Card(Theme.QuietEdge, new(96, 112), card =>
                {
                    card.Picture(Icons.Portrait(model), 84).Object.PinAt(new(0.5f), new(84), new(0, 2));
                    card.Add<DragItem>(item =>
                    {
                        item.DragParent = ground;
                        item.Released = slot => Drop(item, slot);
                    });
                }, model);
        }, height: 112 + Theme.SpacingM, isHorizontal: true, padding: new Insets(0, 0, 0, Theme.SpacingM));

        static void Drop(DragItem item, DropSlot? slot)
        {
            if (slot is null || slot.Object.GetInBranch<DragItem>() is not null)
                item.FlyBack();
            else
                item.PutInto(slot.Object);
        }
    }

    static void Texts(SceneObject panel)
    {
        panel.Heading(Say("unit"));
        panel.Text(Say("long_text"));
        panel.Label(Say("estimate"));
        panel.Number($"{HelperConvertAndFormat.FormatNumber(2400)} – {HelperConvertAndFormat.FormatNumber(3100)} <sprite=0>");
        panel.Text("<sprite=0> 850   <sprite=1> 12   <sprite=2> 5   <sprite=44> 2   <sprite=7> 40   <sprite=15> 3   <sprite=16> 8");
        panel.Text("<sprite=32> 1   <sprite=33> 1   <sprite=34> 1   <sprite=35>   <sprite=36>   <sprite=37>   <sprite=38>");
    }

    static void Controls(SceneObject panel)
    {
        panel.Row(row =>
        {
            row.Toggle(Say("sound"), true);
            row.Toggle(Say("music"), false);
        }, Theme.SpacingXL);
        panel.Slider(0.6f);
        panel.Row(row =>
        {
            row.TextField(Say("your_name"), width: 262, maxLength: 24);
            row.Dropdown([Say("newest_first"), Say("dearest_first"), Say("rarest_first"), Say("by_name"),
                Say("by_category"), Say("by_condition"), Say("oldest_first")], width: 262, name: "sorting");
        });
    }

    static void Prices(SceneObject panel)
    {
        DataContainers.Get<RuntimePlayerWalletScriptable>().Data.sc = 1000;
        panel.Row(row =>
        {
            row.CostButton(Say("buy"), Sc(850), static () => { }, 170);
            row.CostButton(Say("buy"), Sc(1200), static () => { }, 170);
            row.CostButton(Say("open"), Sc(850), static () => { }, 170).SetIsFreeButton();
        });
        panel.Row(row =>
        {
            row.AdButton(Say("hurry_up"), AdLocations.HurryBuilding, 200);
            row.AdCostButton("look", 200).FillButton(null, static _ => { }, Say("look"), Sc(50), AdLocations.CollectAllIncome);
        });
        panel.Costs().Fill([Sc(1200), Material(CurrencyType.BRICK, 12), Material(CurrencyType.GLASS, 3)]);

        static CostData Material(CurrencyType type, int price) => new() { currencyType = EnumType.MATERIAL, currencySubType = type, price = price };

        static CostData Sc(int price) => new() { currencyType = EnumType.CURRENCY, currencySubType = CurrencyType.SC, price = price };
    }

    static void Gliding(SceneObject panel)
    {
        var tabs = panel.Tabs(("all", Say("all")), ("items", Say("items")), ("materials", Say("materials")), ("frames", Say("frames")));
        tabs.tabs[3].SetTabState(Tab.TabState.LOCKED, force: true);
        panel.Row(row =>
        {
            var now = GameTimeController.GetServerCurrentTime();
            row.Timer().SetTimer(now.AddSeconds(95));
            row.Timer(isOnDarkBackground: true).SetTimer(now.AddHours(5));
        });
        var bar = panel.ValueBar(Theme.Green, Theme.GreenBelow);
        bar.SetValues(0, 10);
        tabs.onSelectTabChange.Add(tab => bar.SetValues(3 + tabs.GetTabIndex(tab) * 3, 10));
    }
}
