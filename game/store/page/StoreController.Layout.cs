namespace Vantor.UI;

partial class StoreController
{
    const float HeadHeight = 60, TabsHeight = 64, GroupGap = 24, TabWidth = 90, TitleWidth = 162, PromoWidth = 120;

    static readonly BoxStyle
        sky = new() { Fill = Colour.FromHex("BFE6F7") },
        tiles = new() { Fill = Colour.FromHex("F2DDB4") },
        tabsGround = new() { Fill = Colour.FromHex("23324EE0") };

    public static UIPage Build(SceneObject canvas)
    {
        var home = canvas.Child("store page").Filling();
        return home.Add<StoreController>(store =>
        {
            var window = home.Child("passage").Filling();
            window.Add<Shape>(static shape => shape.Style = sky);
            var floor = window.Child("floor").Filling();
            floor.Rect!.AnchorMax = new(1, 0.5f);
            floor.Painted(tiles);
            store.passage = Passage(window);
            store.FillHead(window);
            store.FillTabs(window);
            store.light = window.Child("light").Filling().Add<CanvasGroup>(static light => light.BlocksRays = false);
            store.light.Object.Painted(sky);
            window.ActiveSelf = false;
            store.window = window;
            store.page = home.Add<UIPage>();
            store.page.onEnterPage.Add(store.OnOpenStore);
            store.page.onExitPage.Add(store.OnCloseStore);
        }).page;
    }

    static ScrollView Passage(SceneObject window)
    {
        var view = window.Child("view").Filling();
        view.Add<Shape>(static shape => shape.Style = BoxStyle.Plain with { Fill = Colour.Clear });
        var content = view.Child("shops");
        content.Add<RowGroup>(static row =>
        {
            row.Spacing = GroupGap;
            row.Padding = new Edges(GroupGap / 2, 0);
            row.Alignment = new(0, 0.5f);
            row.Stretches = false;
        });
        content.Add<FitSize>(static fit => fit.Width = true);
        return view.Add<ScrollView>(scroll => (scroll.Content, scroll.Horizontal, scroll.Vertical) = (content.Rect!, true, false));
    }

    void FillHead(SceneObject window)
    {
        var head = window.Child("head");
        (head.Rect!.AnchorMin, head.Rect.AnchorMax, head.Rect.Pivot) = (new(0, 1), Vector2.One, new(0.5f, 1));
        (head.Rect.SizeDelta, head.Rect.AnchoredPosition) = (new(-2 * Theme.Room, HeadHeight), new(0, -Theme.Gap));
        head.Add<RowGroup>(static row =>
        {
            row.Spacing = Theme.Room;
            row.Alignment = new(0, 0.5f);
            row.Stretches = false;
        });
        var back = head.IconButton(Style.Go, "back", static () => Send(new TriggerClosePopup()), 48, "leave the store");
        back.Object.Add<BackButtonUI>(one => one.button = back);
        head.Text(new LocalizedText(Texts.Store, $"{StoreSettings.Stores.MAIN_STORE.ToString().ToLowerInvariant()}_store_name_key"), Theme.OnColour(24, Theme.TealEdge, TextAlign.Left) with { Wraps = false }).Object.Sized(TitleWidth, HeadHeight);
        account = head.Pill("practice_card", "", 400, name: "account");
        account.Style = Theme.OnGlass with { Size = 16, MinSize = 11 };
        promoTimer = head.Timer(PromoWidth, onGlass: true);
        head.Spring();
        balances = [head.Balance(CurrencyType.SC, "sc", 170), head.Balance(CurrencyType.HC, "hc", 130), head.Balance(CurrencyType.ENERGY, "energy", 126)];
    }

    void FillTabs(SceneObject window)
    {
        var foot = window.Child("tabs");
        (foot.Rect!.AnchorMin, foot.Rect.AnchorMax, foot.Rect.Pivot, foot.Rect.SizeDelta) = (Vector2.Zero, new(1, 0), new(0.5f, 0), new(0, TabsHeight));
        tabsShape = foot.Painted(tabsGround);
        var row = foot.Row(null, Theme.Gap, new Edges(Theme.Room, 10), "row");
        row.Filling();
        tabsGroup = row.Add<TabGroup>(group => (group.instantiateTabs, group.container, group.tabPrefab) = (true, row, Gauges.Tab));
        tabsGroup.onSelectTabChange.Add(OnTabSelected);
    }

    static void AddTags(Tab tab)
    {
        tab.newTag ??= Tag("new", Theme.OrangeBelow);
        tab.freeTag ??= Tag("free", Theme.GreenBelow);
        tab.newTag.SetActive(false);
        tab.freeTag.SetActive(false);

        SceneObject Tag(string key, Colour colour)
        {
            var tag = tab.Object.Child(key).Pinned(Vector2.One, new(50, 20), new(4, 8));
            tag.Painted(Theme.Sign with { Fill = colour });
            tag.Text(StringTables.Get(Texts.Store, key), Theme.OnGlass with { Size = 12, MinSize = 8 }).Object.Filling(2);
            return tag;
        }
    }
}
