namespace Vantor.UI;

partial class StoreController
{
    const float HeaderHeight = 60, TabsHeight = 64, GroupGap = 24, TabWidth = 90, TitleWidth = 162, PromotionTimerWidth = 120;

    /// <summary>The cards of a shop are as wide as if at least 2 and at most 4 of them stood side by side.</summary>
    const int MinCardsInRow = 2, MaxCardsInRow = 4;

    static readonly BoxStyle
        skyStyle = new() { FillColour = Colour.FromHex("BFE6F7") },
        floorStyle = new() { FillColour = Colour.FromHex("F2DDB4") },
        tabBarStyle = new() { FillColour = Colour.FromHex("23324EE0") };

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("store page").FillParent();
        var store = root.Add<StoreController>(created =>
        {
            created.BuildWindow(root);
            created.page = root.Add<UIPage>();
            created.page.onEnterPage.Add(created.OnOpenStore);
            created.page.onExitPage.Add(created.OnCloseStore);
        });
        return store.page;
    }

    void BuildWindow(SceneObject root)
    {
        storeWindow = root.AddChild("passage").FillParent();
        storeWindow.Add<BoxGraphic>(static shape => shape.Style = skyStyle);
        windowGroup = storeWindow.Add<CanvasGroup>(static group => group.Alpha = 0);
        windowLayer = storeWindow.Add<CachedUiLayer>();

        // the floor fills the lower half of the window
        var floor = storeWindow.AddChild("floor").FillParent();
        floor.Rect!.AnchorMax = Anchor.Right;
        floor.AddBackground(floorStyle);

        scrollView = BuildScrollView(storeWindow);
        BuildTabBar(storeWindow);

        // the header doesn't move with the window, because the player would then see two rows of balances: this one, and that of the city
        var header = AddHeaderRow(root);
        BuildHeader(header);
        headerGroup = header.Add<CanvasGroup>(static group => group.Alpha = 0);
        header.Add<CachedUiLayer>();

        // hidden until the player opens the store
        storeWindow.IsActiveSelf = false;
        header.IsActiveSelf = false;
    }

    /// <summary>Builds the horizontal list that contains the shops.</summary>
    static ScrollView BuildScrollView(SceneObject window)
    {
        var view = window.AddChild("view").FillParent();

        // an invisible background, so that the player can also drag the list between the shops
        view.Add<BoxGraphic>(static shape => shape.Style = BoxStyle.Plain with { FillColour = Colour.Transparent });

        var content = view.AddChild("shops");
        content.Add<RowLayout>(static row =>
        {
            row.Spacing = GroupGap;
            row.Padding = new Insets(GroupGap / 2, 0);
            row.Alignment = Anchor.Left;
            row.StretchesChildrenOnCrossAxis = false;
        });
        content.Add<AutoSize>(static size => size.FitsWidthToContent = true);
        return view.Add<ScrollView>(scroll =>
        {
            scroll.Content = content.Rect!;
            scroll.ScrollsHorizontally = true;
            scroll.ScrollsVertically = false;
        });
    }

    /// <summary>Builds the row at the top: back button, title, money, and the balances of the game's currencies.</summary>
    void BuildHeader(SceneObject header)
    {
        var back = header.AddIconButton(ButtonStyle.Accent, "back", static () => Send(new TriggerClosePopup()), size: 48, name: "leave the store");
        back.Object.Add<BackButtonUI>(backButton => backButton.button = back);

        var titleStyle = Theme.CreateTextOnColour(24, Theme.TealEdge, TextAlign.Left) with { Wraps = false };
        header.AddText(new LocalizedText(TextTables.Store, "main_store_store_name_key"), titleStyle).Object.SetSize(TitleWidth, HeaderHeight);

        // how much money the player has for payments
        (var account, accountText) = header.AddAmountPill(icon: "practice_card", width: 372, name: "account");
        accountFade = account.Add<CanvasGroupTransition>();
        accountText.Style = Theme.TextOnGlass with { FontSize = 16, MinFontSize = 11 };
        promoTimer = header.AddTimer(PromotionTimerWidth, isOnDarkBackground: true);

        header.AddFlexibleSpace();
        balanceDisplays =
        [
            header.AddBalance(CurrencyType.SC, icon: "sc", width: 170),
            header.AddBalance(CurrencyType.HC, icon: "hc", width: 130),
            header.AddBalance(CurrencyType.ENERGY, icon: "energy", width: 126),
        ];
    }

    /// <summary>Adds an empty row along the upper edge of the window.</summary>
    static SceneObject AddHeaderRow(SceneObject window)
    {
        var header = window.AddChild("head");
        header.Rect!.AnchorMin = Anchor.TopLeft;
        header.Rect.AnchorMax = Anchor.TopRight;
        header.Rect.Pivot = Anchor.Top;
        header.Rect.SizeDelta = new(-2 * Theme.SpacingM, HeaderHeight);
        header.Rect.AnchoredPosition = new(0, -Theme.SpacingXS);
        header.Add<RowLayout>(static row =>
        {
            row.Spacing = Theme.SpacingM;
            row.Alignment = Anchor.Left;
            row.StretchesChildrenOnCrossAxis = false;
        });
        return header;
    }

    /// <summary>Builds the bar along the lower edge of the window, with one tab for each shop.</summary>
    void BuildTabBar(SceneObject window)
    {
        var tabBar = window.AddChild("tabs");
        tabBar.Rect!.AnchorMin = Anchor.BottomLeft;
        tabBar.Rect.AnchorMax = Anchor.BottomRight;
        tabBar.Rect.Pivot = Anchor.Bottom;
        tabBar.Rect.SizeDelta = new(0, TabsHeight);
        tabBarBackground = tabBar.AddBackground(tabBarStyle);

        var row = tabBar.AddRow(spacing: Theme.SpacingXS, padding: new Insets(Theme.SpacingM, 10), name: "row");
        row.FillParent();
        tabsGroup = row.Add<TabGroup>(group =>
        {
            // the tabs are created later, together with the shops
            group.instantiateTabs = true;
            group.container = row;
            group.tabPrefab = IndicatorFactory.TabTemplate;
        });
        tabsGroup.onSelectTabChange.Add(OnTabSelected);
    }

    /// <summary>Adds the labels "new" and "free" to a tab. They are hidden at first.</summary>
    static void AddTabTags(Tab tab)
    {
        // tabs are reused, so this one may already have the labels
        tab.newTag ??= AddTag("new", Theme.OrangeBottom);
        tab.freeTag ??= AddTag("free", Theme.GreenBottom);
        tab.newTag.SetActive(false);
        tab.freeTag.SetActive(false);

        SceneObject AddTag(string key, Colour colour)
        {
            var tag = tab.Object.AddChild(key).PinAt(Anchor.TopRight, size: new(50, 20), offset: new(4, 8));
            tag.AddBackground(Theme.RoundSign with { FillColour = colour });
            tag.AddText(StringTables.Get(TextTables.Store, key), Theme.TextOnGlass with { FontSize = 12, MinFontSize = 8 }).FillParent(2);
            return tag;
        }
    }
}
