namespace Vantor.UI;

partial class CollectionSelectMenu
{
    const float PanelWidth = 1216, PanelHeight = 596, PanelOffset = -42;

    /// <summary>The tabs of the list. Badges are found by another key than the tab, see <see cref="collectionTabNotices"/>.</summary>
    static readonly (string Id, string TextKey, string BadgeKey)[] tabs =
    [
        ("NORMAL", "tab_normal", "NORMAL_"),
        ("SEASONAL", "tab_seasonal", "NORMAL_SEASONAL"),
        ("SPECIAL", "tab_special", "SPECIAL_"),
        ("BIG_5", "tab_big_five", "BIG_5_"),
    ];

    public Button closeButton = null!;

    public static CollectionSelectMenu Build(SceneObject parent, CollectionSelectedMenu selected)
    {
        var root = parent.AddChild("all collections").FillParent();
        root.AddBackgroundPicture("collections");
        return root.Add<CollectionSelectMenu>(menu =>
        {
            menu.collectionSelectedMenu = selected;
            menu.BuildPanel(root);
        });
    }

    void BuildPanel(SceneObject root)
    {
        // the empty action gives the panel a close button. CollectionsBuildingMenu adds the real action
        var panel = root.AddPanel(title: "", BuildContent, PanelWidth, PanelHeight, close: static () => { });
        panel.Rect!.AnchoredPosition = new(0, PanelOffset);
        closeButton = panel.Find("close")!.Get<Button>()!;

        MakeTransparent(panel);
        CityPanelFactory.GetPanelTitleLabel(panel).Localize(new(TextTables.Collection, "collections"));

        var titleBar = panel.Find("head")!;
        BuildHead(titleBar);
    }

    /// <summary>Hides the panel's shadow and its light background, so that the background picture is visible behind the list.</summary>
    static void MakeTransparent(SceneObject panel)
    {
        var lightBackground = panel.Find("paper")!;
        panel.Get<BoxGraphic>()!.Style = Theme.Transparent;
        lightBackground.SetActive(false);
    }

    /// <summary>Adds to the title bar, from left to right, a greeting, the number of completed collections and the net worth of all collections.</summary>
    void BuildHead(SceneObject titleBar)
    {
        const float barWidth = 300, iconSize = 40, spaceForCloseButton = 86, iconOverlap = 20, gapBesideIcon = 18;

        // distances from the right end of the title bar: first comes the net worth bar, then its icon, and then the text
        const float barDistance = spaceForCloseButton;
        const float iconDistance = barDistance + barWidth - iconOverlap;
        const float textDistance = iconDistance + iconSize + gapBesideIcon;

        completedCollectionsText = titleBar.AddEmptyText(Theme.CreateTextOnColour(18, Theme.TealEdge, TextAlign.Right));
        completedCollectionsText.PinAt(Anchor.Right, size: new(260, 30), offset: new(-textDistance, 0));
        networthBar = titleBar.AddProgressBarWithText(Theme.Green, Theme.GreenBottom, height: 30, barWidth);
        networthBar.PinAt(Anchor.Right, size: new(barWidth, 30), offset: new(-barDistance, 0));
        titleBar.AddIcon("net_worth").PinAt(Anchor.Right, size: new(iconSize), offset: new(-iconDistance, 0));
        BuildGreeting(titleBar);
    }

    /// <summary>Builds the portrait and the speech balloon of the woman who runs the collections building.</summary>
    void BuildGreeting(SceneObject head)
    {
        // to the right of the panel's title
        var speechBalloon = head.AddChild("keeper").PinAt(Anchor.Left, size: new(262, 46), offset: new(294, 0));
        speechBalloon.AddBackground(Theme.Panel with { CornerRadius = 20, EdgeHeight = 3, ShadowWidth = 6, ShadowOffset = 2 });

        // the portrait stands outside at the left of the balloon, and covers the balloon's end a little
        const float portraitSize = 74, overlap = 14, distanceToLeft = portraitSize - overlap;
        var portrait = speechBalloon.AddRoundPortrait(CharacterType.DOZAVEVI, ExpressionType.HAPPY, portraitSize);
        portrait.PinAt(Anchor.Left, size: new(portraitSize), offset: new(-distanceToLeft, 4));

        // UpdateGreeting hides the speech balloon on some tabs
        characterPainel = speechBalloon;
        greetingText = speechBalloon.AddEmptyText(Theme.Body with { FontSize = 15, MinFontSize = 10, LineHeightFactor = 1.05f });
        greetingText.FillParent(4);
        greetingText.Rect.OffsetMin = new(Theme.SpacingL, 4);
    }

    void BuildContent(SceneObject body)
    {
        var layout = body.Get<ColumnLayout>()!;
        layout.Spacing = Theme.SpacingS;
        layout.Padding = new Insets(Theme.SpacingL, Theme.SpacingS, Theme.SpacingL, Theme.SpacingM);

        tabGroup = body.AddTabs([.. tabs.Select(static tab => (tab.Id, Text: ""))]);
        for (var index = 0; index < tabs.Length; index++)
            BuildTab(tabGroup.tabs[index], tabs[index].TextKey, tabs[index].BadgeKey);

        // no tab is selected until UpdateSelectedTab is called
        tabGroup.onAwake = false;

        // two grids in the same place, one for normal collections and one for the Big Five
        var gridArea = body.AddChild("grids").SetSize(height: 450);
        scrollView = AddGrid(gridArea, "collections", CellCollectionView.NormalCellTemplate, CellCollectionView.NormalCellSize, columns: 3);
        big5crollView = AddGrid(gridArea, "great finds", CellCollectionView.LargeCellTemplate, CellCollectionView.LargeCellSize, columns: 2);
    }

    /// <summary>Sets the title of a tab, and adds its badges for placeable items and for rewards.</summary>
    void BuildTab(Tab tab, string textKey, string badgeKey)
    {
        foreach (var text in tab.tabTexts)
            text.Localize(new(TextTables.Collection, textKey));
        collectionTabNotices[badgeKey] = tab.Object.AddExclamationBadge();
        collectionTabRewardBadges[badgeKey] = tab.Object.AddIconDisc("check", Theme.GreenBottom, 28).PinAt(Anchor.Left, new(28), new(Theme.SpacingS, 2));
    }

    static CollectionScrollView AddGrid(SceneObject parent, string name,
        PooledTemplate<ReusableCell<CollectionItemData, CollectionContext>> cell, Vector2 size, int columns)
    {
        var grid = parent.AddCellList<CollectionScrollView>(450, grid =>
        {
            grid.cellPrefab = cell;
            grid.startAxisCellCount = columns;
            grid.cellSize = size;
        }, name: name);
        grid.FillParent();
        return grid;
    }
}
