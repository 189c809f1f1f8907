namespace Vantor.UI;

partial class CollectionSelectMenu
{
    const float PanelWidth = 1216, PanelHeight = 596, PanelOffset = -42;

    static readonly (string Id, string Key, string Notice)[] tabs =
    [
        ("NORMAL", "tab_normal", "NORMAL_"), ("SEASONAL", "tab_seasonal", "NORMAL_SEASONAL"),
        ("SPECIAL", "tab_special", "SPECIAL_"), ("BIG_5", "tab_big_five", "BIG_5_"),
    ];

    public Button closeButton = null!;

    public static CollectionSelectMenu Build(SceneObject parent, CollectionSelectedMenu selected)
    {
        var root = parent.AddChild("all collections").FillParent();
        root.AddBackgroundPicture("collections");
        return root.Add<CollectionSelectMenu>(menu =>
        {
            menu.collectionSelectedMenu = selected;
            var panel = root.AddPanel("", menu.BuildContent, PanelWidth, PanelHeight, close: static () => { });
            panel.Rect!.AnchoredPosition = new(0, PanelOffset);
            panel.Get<BoxGraphic>()!.Style = Theme.Transparent;
            panel.Find("paper")!.SetActive(false);
            panel.Find("title")!.Get<Text>()!.Localize(new(TextTables.Collection, "collections"));
            menu.closeButton = panel.Find("close")!.Get<Button>()!;
            var head = panel.Find("head")!;
            menu.completedCollectionsText = head.AddEmptyText(Theme.CreateTextOnColour(18, Theme.TealEdge, TextAlign.Right));
            menu.completedCollectionsText.PinAt(Anchor.Right, size: new(260, 30), offset: new(-424, 0));
            menu.networthBar = head.AddProgressBarWithText(Theme.Green, Theme.GreenBottom, height: 30, width: 300);
            menu.networthBar.PinAt(Anchor.Right, size: new(300, 30), offset: new(-86, 0));
            head.AddIcon("net_worth").PinAt(Anchor.Right, size: new(40), offset: new(-366, 0));
            menu.BuildGreeting(head);
        });
    }

    /// <summary>Builds the portrait and the speech bubble of the woman who runs the collections building.</summary>
    void BuildGreeting(SceneObject head)
    {
        const float face = 74;
        characterPainel = head.AddChild("keeper").PinAt(Anchor.Left, size: new(262, 46), offset: new(294, 0));
        characterPainel.AddBackground(Theme.Panel with { CornerRadius = 20, EdgeHeight = 3, ShadowWidth = 6, ShadowOffset = 2 });
        characterPainel.AddRoundPortrait(CharacterType.DOZAVEVI, ExpressionType.HAPPY, face).PinAt(Anchor.Left, size: new(face), offset: new(-face + 14, 4));
        greetingText = characterPainel.AddEmptyText(Theme.Body with { FontSize = 15, MinFontSize = 10, LineHeightFactor = 1.05f });
        greetingText.FillParent(4);
        greetingText.Rect.OffsetMin = new(Theme.SpacingL, 4);
    }

    void BuildContent(SceneObject body)
    {
        body.Get<ColumnLayout>()!.Spacing = Theme.SpacingS;
        body.Get<ColumnLayout>()!.Padding = new Insets(Theme.SpacingL, Theme.SpacingS, Theme.SpacingL, Theme.SpacingM);
        tabGroup = body.AddTabs([.. tabs.Select(static tab => (tab.Id, ""))]);
        tabGroup.onAwake = false;
        foreach (var (tab, (_, key, notice)) in tabGroup.tabs.Zip(tabs))
        {
            foreach (var text in tab.tabTexts)
                text.Localize(new(TextTables.Collection, key));
            collectionTabNotices[notice] = tab.Object.AddExclamationBadge();
            collectionTabRewardBadges[notice] = tab.Object.AddIconDisc("check", Theme.GreenBottom, 28).PinAt(Anchor.Left, new(28), new(Theme.SpacingS, 2));
        }
        var gridArea = body.AddChild("grids").SetSize(height: 450);
        scrollView = AddGrid(gridArea, "collections", CellCollectionView.NormalCellTemplate, CellCollectionView.NormalCellSize, 3);
        big5crollView = AddGrid(gridArea, "great finds", CellCollectionView.LargeCellTemplate, CellCollectionView.LargeCellSize, 2);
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
