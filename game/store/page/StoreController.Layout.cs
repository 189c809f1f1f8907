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
        var home = canvas.Child("store page").FillParent();
        return home.Add<StoreController>(store =>
        {
            var window = home.Child("passage").FillParent();
            window.Add<BoxGraphic>(static shape => shape.Style = sky);
            var floor = window.Child("floor").FillParent();
            floor.Rect!.AnchorMax = new(1, 0.5f);
            floor.AddBackground(tiles);
            store.scrollView = BuildScrollView(window);
            store.FillHead(window);
            store.FillTabs(window);
            store.light = window.Child("light").FillParent().Add<CanvasGroup>(static light => light.CatchesTouches = false);
            store.light.Object.AddBackground(sky);
            window.ActiveSelf = false;
            store.window = window;
            store.page = home.Add<UIPage>();
            store.page.onEnterPage.Add(store.OnOpenStore);
            store.page.onExitPage.Add(store.OnCloseStore);
        }).page;
    }

    static ScrollView BuildScrollView(SceneObject window)
    {
        var view = window.Child("view").FillParent();
        view.Add<BoxGraphic>(static shape => shape.Style = BoxStyle.Plain with { Fill = Colour.Clear });
        var content = view.Child("shops");
        content.Add<RowLayout>(static row =>
        {
            row.Spacing = GroupGap;
            row.Padding = new Insets(GroupGap / 2, 0);
            row.Alignment = new(0, 0.5f);
            row.StretchesChildren = false;
        });
        content.Add<AutoSize>(static fit => fit.Width = true);
        return view.Add<ScrollView>(scroll => (scroll.Content, scroll.Horizontal, scroll.Vertical) = (content.Rect!, true, false));
    }

    void FillHead(SceneObject window)
    {
        var head = window.Child("head");
        (head.Rect!.AnchorMin, head.Rect.AnchorMax, head.Rect.Pivot) = (new(0, 1), Vector2.One, new(0.5f, 1));
        (head.Rect.SizeDelta, head.Rect.AnchoredPosition) = (new(-2 * Theme.SpacingM, HeadHeight), new(0, -Theme.SpacingXS));
        head.Add<RowLayout>(static row =>
        {
            row.Spacing = Theme.SpacingM;
            row.Alignment = new(0, 0.5f);
            row.StretchesChildren = false;
        });
        var back = head.IconButton(ButtonStyle.Go, "back", static () => Send(new TriggerClosePopup()), 48, "leave the store");
        back.Object.Add<BackButtonUI>(one => one.button = back);
        head.Text(new LocalizedText(Texts.Store, $"{StoreSettings.Stores.MAIN_STORE.ToString().ToLowerInvariant()}_store_name_key"),
            Theme.TextOnColour(24, Theme.TealEdge, TextAlign.Left) with { Wraps = false }).Object.SetSize(TitleWidth, HeadHeight);
        account = head.Pill("practice_card", "", 400, name: "account");
        account.Style = Theme.TextOnGlass with { Size = 16, MinSize = 11 };
        promoTimer = head.Timer(PromoWidth, isOnDarkBackground: true);
        head.FlexibleSpace();
        balances = [head.Balance(CurrencyType.SC, "sc", 170), head.Balance(CurrencyType.HC, "hc", 130), head.Balance(CurrencyType.ENERGY, "energy", 126)];
    }

    void FillTabs(SceneObject window)
    {
        var foot = window.Child("tabs");
        (foot.Rect!.AnchorMin, foot.Rect.AnchorMax, foot.Rect.Pivot, foot.Rect.SizeDelta) = (Vector2.Zero, new(1, 0), new(0.5f, 0), new(0, TabsHeight));
        tabsShape = foot.AddBackground(tabsGround);
        var row = foot.Row(null, Theme.SpacingXS, new Insets(Theme.SpacingM, 10), "row");
        row.FillParent();
        tabsGroup = row.Add<TabGroup>(group => (group.instantiateTabs, group.container, group.tabPrefab) = (true, row, IndicatorFactory.Tab));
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
            var tag = tab.Object.Child(key).PinAt(Vector2.One, new(50, 20), new(4, 8));
            tag.AddBackground(Theme.Sign with { Fill = colour });
            tag.Text(StringTables.Get(Texts.Store, key), Theme.TextOnGlass with { Size = 12, MinSize = 8 }).Object.FillParent(2);
            return tag;
        }
    }
}
