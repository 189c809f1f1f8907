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
        var root = canvas.Child("store page").FillParent();
        return root.Add<StoreController>(store =>
        {
            var window = root.Child("passage").FillParent();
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
            store.page = root.Add<UIPage>();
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
        content.Add<AutoSize>(static size => size.Width = true);
        return view.Add<ScrollView>(scroll => (scroll.Content, scroll.Horizontal, scroll.Vertical) = (content.Rect!, true, false));
    }

    void FillHead(SceneObject window)
    {
        var header = window.Child("head");
        (header.Rect!.AnchorMin, header.Rect.AnchorMax, header.Rect.Pivot) = (new(0, 1), Vector2.One, new(0.5f, 1));
        (header.Rect.SizeDelta, header.Rect.AnchoredPosition) = (new(-2 * Theme.SpacingM, HeadHeight), new(0, -Theme.SpacingXS));
        header.Add<RowLayout>(static row =>
        {
            row.Spacing = Theme.SpacingM;
            row.Alignment = new(0, 0.5f);
            row.StretchesChildren = false;
        });
        var back = header.IconButton(ButtonStyle.Go, "back", static () => Send(new TriggerClosePopup()), 48, "leave the store");
        back.Object.Add<BackButtonUI>(backButton => backButton.button = back);
        header.Text(new LocalizedText(Texts.Store, $"{StoreSettings.Stores.MAIN_STORE.ToString().ToLowerInvariant()}_store_name_key"),
            Theme.TextOnColour(24, Theme.TealEdge, TextAlign.Left) with { Wraps = false }).Object.SetSize(TitleWidth, HeadHeight);
        account = header.Pill("practice_card", "", 400, name: "account");
        account.Style = Theme.TextOnGlass with { Size = 16, MinSize = 11 };
        promoTimer = header.Timer(PromoWidth, isOnDarkBackground: true);
        header.FlexibleSpace();
        balances = [header.Balance(CurrencyType.SC, "sc", 170), header.Balance(CurrencyType.HC, "hc", 130), header.Balance(CurrencyType.ENERGY, "energy", 126)];
    }

    void FillTabs(SceneObject window)
    {
        var tabBar = window.Child("tabs");
        (tabBar.Rect!.AnchorMin, tabBar.Rect.AnchorMax, tabBar.Rect.Pivot, tabBar.Rect.SizeDelta) = (Vector2.Zero, new(1, 0), new(0.5f, 0), new(0, TabsHeight));
        tabsShape = tabBar.AddBackground(tabsGround);
        var row = tabBar.Row(null, Theme.SpacingXS, new Insets(Theme.SpacingM, 10), "row");
        row.FillParent();
        tabsGroup = row.Add<TabGroup>(group => (group.instantiateTabs, group.container, group.tabPrefab) = (true, row, IndicatorFactory.Tab));
        tabsGroup.onSelectTabChange.Add(OnTabSelected);
    }

    static void AddTags(Tab tab)
    {
        tab.newTag ??= AddTag("new", Theme.OrangeBelow);
        tab.freeTag ??= AddTag("free", Theme.GreenBelow);
        tab.newTag.SetActive(false);
        tab.freeTag.SetActive(false);

        SceneObject AddTag(string key, Colour colour)
        {
            var tag = tab.Object.Child(key).PinAt(Vector2.One, new(50, 20), new(4, 8));
            tag.AddBackground(Theme.Sign with { Fill = colour });
            tag.Text(StringTables.Get(Texts.Store, key), Theme.TextOnGlass with { Size = 12, MinSize = 8 }).Object.FillParent(2);
            return tag;
        }
    }
}
