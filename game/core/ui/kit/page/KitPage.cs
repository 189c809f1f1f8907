using System.Numerics;
using Engine;
using Vantor.RuntimeData;

namespace Vantor.UI.Kit;

/// <summary>Every part of the interface in every state, on one page.</summary>
static class KitPage
{
    const float ColumnWidth = 596;

    public static void Build(Scene scene)
    {
        var canvas = Canvas.Create("kit");
        var ground = canvas.Object.Child("ground");
        ground.Rect!.Stretch();
        ground.Add<Shape>(shape => shape.Style = BoxStyle.Plain with { Fill = Colour.FromHex("A9D2E4"), FillBelow = Colour.FromHex("7FB4CF") });
        var columns = ground.Scroll(content => content.Row(row =>
        {
            row.Column(Left, Theme.Wide, name: "left").Sized(ColumnWidth);
            row.Column(Right, Theme.Wide, name: "right").Sized(ColumnWidth);
        }, Theme.Wide), padding: new Edges(Theme.Far, Theme.Wide));
        columns.Rect.Stretch();
        KitPages.BuildScreens();
    }

    static void Left(SceneObject column)
    {
        column.Section("Buttons", Buttons);
        column.Section("Buttons of menus", KitButtons.Build);
        column.Section("Cards in five rarities", Cards);
        column.Section("Pages and popups by name", KitPages.Build);
        column.Section("Bars, badges, pills", Bars);
        column.Section("How far it is", KitProgress.Build);
        column.Section("From the list into a slot", Dragging);
        column.Section("A building with four slots", SlotsPage.BuildInto);
        column.Section("Slots to buy, to rent, to unlock", SlotsPage.BuildMore);
        column.Section("A list of 10,000", static panel => panel.Cells<KitList>(300));
    }

    static void Right(SceneObject column)
    {
        column.Section("Texts", Texts);
        column.Section("Rewards and amounts", KitAmounts.Build);
        column.Section("Controls", Controls);
        column.Section("Prices and ads", Prices);
        column.Section("Timers, tabs, gliding bars", Gliding);
        column.Section("Words and numbers", KitWords.Build);
        column.Section("People and models", KitEffects.People);
        column.Section("Answers", KitEffects.Moving);
        column.Section("Shades and patterns", KitDressing.Build);
        column.Section("Round and round", KitCarousel.Build);
        column.Section("A grid of 10,000", static panel => panel.Cells<KitGrid>(320, grid =>
            (grid.cellSize, grid.startAxisCellCount, grid.startAxisSpacing, grid.spacing, grid.paddingHead, grid.paddingTail) = (new(96, 112), 5, 8, 12, 6, 12), name: "grid"));
    }

    static void Section(this SceneObject column, string title, Action<SceneObject> build) => column.Panel(title, build, ColumnWidth);

    static void Buttons(SceneObject panel)
    {
        panel.Row(row =>
        {
            row.Button(Style.Go, "Auctions", width: 170);
            row.Button(Style.Buy, "<sprite=0> Bid 850", width: 170);
            row.Button(Style.See, "Inspect", width: 170);
        });
        panel.Row(row =>
        {
            row.Button(Style.Quiet, "Not now", width: 170);
            row.Button(Style.Close, "Throw away", width: 170);
            row.Button(Style.Buy, "Sold out", width: 170).Interactable = false;
        });
        panel.Row(row =>
        {
            foreach (var icon in new[] { "settings", "map", "hammer", "search", "truck", "edit" })
                row.IconButton(Style.See, icon);
            row.IconButton(Style.Go, "forward");
            row.IconButton(Style.Buy, "plus");
        });
    }

    static void Cards(SceneObject panel)
    {
        panel.Row(row =>
        {
            foreach (var (name, model, rarity) in new[]
            {
                ("Lamp", "reading_lamp", Rarity.COMMON), ("Guitar", "acoustic_guitar", Rarity.UNCOMMON), ("Clock", "grandfather_clock", Rarity.RARE),
                ("Camera", "folding_camera", Rarity.EPIC), ("Crown", "royal_crown", Rarity.LEGENDARY),
            })
                row.Card(HelperConvertAndFormat.GetRarityColor(rarity), new(96, 128), card =>
                {
                    card.Picture(Icons.Portrait(model), 78).Object.Pinned(new(0.5f, 1), new(78), new(0, -8));
                    card.Text(name, Theme.CardName).Object.Pinned(new(0.5f, 0), new(88, 24), new(0, 12));
                });
        });
    }

    static void Bars(SceneObject panel)
    {
        panel.Bar(0.7f, Theme.Orange, Theme.OrangeBelow);
        panel.Bar(0.35f, Theme.Green, Theme.GreenBelow, 14);
        panel.Row(row =>
        {
            row.Pill("sc", "128,450", 160, () => { });
            row.Pill("hc", "320", 130, () => { });
            row.Pill("energy", "18/25", 130);
        }, Theme.Room, new Edges(Theme.Gap, 0));
        panel.Row(row =>
        {
            foreach (var (icon, badge) in new[] { ("tasks", "3"), ("league", ""), ("season", "1"), ("daily", "") })
            {
                var button = row.Pressable(Theme.ButtonOf(Style.Quiet).Box, null, icon, face => face.Icon(icon).Object.Pinned(new(0.5f), new(40)));
                button.Object.Sized(70, 70);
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
                slots.Well(height: 112, name: $"slot {index}").Sized(96).Add<DropSlot>();
        });
        panel.Scroll(list =>
        {
            foreach (var model in (string[])["teddy_bear", "snow_globe", "pocket_watch", "toy_train", "jade_frog", "royal_orb", "table_radio", "knight_helmet"])
                list.Card(Theme.QuietEdge, new(96, 112), card =>
                {
                    card.Picture(Icons.Portrait(model), 84).Object.Pinned(new(0.5f), new(84), new(0, 2));
                    card.Add<DragItem>(item =>
                    {
                        item.DragParent = ground;
                        item.Released = slot => Drop(item, slot);
                    });
                }, model);
        }, height: 112 + Theme.Room, horizontal: true, padding: new Edges(0, 0, 0, Theme.Room));

        static void Drop(DragItem item, DropSlot? slot)
        {
            if (slot is null || slot.Object.GetInBranch<DragItem>() is not null)
                item.FlyHome();
            else
                item.PutInto(slot.Object);
        }
    }

    static void Texts(SceneObject panel)
    {
        panel.Heading("Harbor Row, unit 7");
        panel.Text("A text that is long enough to wrap: three boxes, one <b>unknown</b> thing under a blanket, and <color=#C63AEE>something epic</color> behind the door.");
        panel.Label("Estimated value");
        panel.Number("2,400 – 3,100 <sprite=0>");
        panel.Text("<sprite=0> 850   <sprite=1> 12   <sprite=2> 5   <sprite=44> 2   <sprite=7> 40   <sprite=15> 3   <sprite=16> 8");
    }

    static void Controls(SceneObject panel)
    {
        panel.Row(row =>
        {
            row.Toggle("Sound", true);
            row.Toggle("Music", false);
        }, Theme.Far);
        panel.Slider(0.6f);
        panel.Row(row =>
        {
            row.TextField("Your name", width: 262, maxLength: 24);
            row.Dropdown(["Newest first", "Dearest first", "Rarest first", "By name", "By category", "By condition", "Oldest first"], width: 262, name: "sorting");
        });
    }

    static void Prices(SceneObject panel)
    {
        Containers.Get<RuntimePlayerWalletScriptable>().Data.sc = 1000;
        panel.Row(row =>
        {
            row.CostButton("Buy", Sc(850), static () => { }, 170);
            row.CostButton("Buy", Sc(1200), static () => { }, 170);
            row.CostButton("Open", Sc(850), static () => { }, 170).SetIsFreeButton();
        });
        panel.Row(row =>
        {
            row.AdButton("Hurry up", "Kit~Hurry", 200);
            row.AdCostButton("look", 200).FillButton(null, static _ => { }, "Look", Sc(50), "Kit~Look");
        });
        panel.Costs().Fill([Sc(1200), Material(CurrencyType.BRICK, 12), Material(CurrencyType.GLASS, 3)]);

        static CostData Material(CurrencyType type, int price) => new() { currencyType = EnumType.MATERIAL, currencySubType = type, price = price };

        static CostData Sc(int price) => new() { currencyType = EnumType.CURRENCY, currencySubType = CurrencyType.SC, price = price };
    }

    static void Gliding(SceneObject panel)
    {
        var tabs = panel.Tabs(("all", "All"), ("items", "Items"), ("materials", "Materials"), ("frames", "Frames"));
        tabs.tabs[3].SetTabState(Tab.TabState.LOCKED, force: true);
        panel.Row(row =>
        {
            var now = GameTimeController.GetServerCurrentTime();
            row.Timer().SetTimer(now.AddSeconds(95));
            row.Timer(onGlass: true).SetTimer(now.AddHours(5));
        });
        var bar = panel.ValueBar(Theme.Green, Theme.GreenBelow);
        bar.SetValues(0, 10);
        tabs.onSelectTabChange.Add(tab => bar.SetValues(3 + tabs.GetTabIndex(tab) * 3, 10));
    }
}
