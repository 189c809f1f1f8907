namespace Vantor.UI;

partial class CollectionSelectMenu
{
    const float Width = 1216, Height = 596, BelowTopBar = -42;

    static readonly (string Id, string Key, string Notice)[] tabs =
    [
        ("NORMAL", "tab_normal", "NORMAL_"), ("SEASONAL", "tab_seasonal", "NORMAL_SEASONAL"),
        ("SPECIAL", "tab_special", "SPECIAL_"), ("BIG_5", "tab_big_five", "BIG_5_"),
    ];

    public Button close = null!;

    public static CollectionSelectMenu Build(SceneObject parent, CollectionSelectedMenu selected)
    {
        var root = parent.Child("all collections").FillParent();
        root.BackgroundPicture("collections");
        return root.Add<CollectionSelectMenu>(menu =>
        {
            menu.collectionSelectedMenu = selected;
            var panel = root.Panel("", menu.Fill, Width, Height, static () => { });
            panel.Rect!.AnchoredPosition = new(0, BelowTopBar);
            panel.Get<BoxGraphic>()!.Style = Theme.Transparent;
            panel.Find("paper")!.SetActive(false);
            panel.Find("title")!.Get<Text>()!.Localized(new(Texts.Collection, "collections"));
            menu.close = panel.Find("close")!.Get<Button>()!;
            var head = panel.Find("head")!;
            menu.completedCollectionsText = head.Text("", Theme.TextOnColour(18, Theme.TealEdge, TextAlign.Right));
            menu.completedCollectionsText.Object.PinAt(new(1, 0.5f), new(260, 30), new(-424, 0));
            menu.networthBar = head.ValueBar(Theme.Green, Theme.GreenBelow, 30, 300);
            menu.networthBar.Object.PinAt(new(1, 0.5f), new(300, 30), new(-86, 0));
            head.Icon("net_worth").Object.PinAt(new(1, 0.5f), new(40), new(-366, 0));
            menu.BuildGreeting(head);
        });
    }

    /// <summary>Builds the portrait and the speech bubble of the woman who runs the building.</summary>
    void BuildGreeting(SceneObject head)
    {
        const float face = 74;
        characterPainel = head.Child("keeper").PinAt(new(0, 0.5f), new(262, 46), new(294, 0));
        characterPainel.AddBackground(Theme.Panel with { Radius = 20, Edge = 3, Shadow = 6, ShadowDrop = 2 });
        characterPainel.Portrait(CharacterType.DOZAVEVI, ExpressionType.HAPPY, face).Object.PinAt(new(0, 0.5f), new(face), new(-face + 14, 4));
        greeting = characterPainel.Text("", Theme.Body with { Size = 15, MinSize = 10, LineHeight = 1.05f });
        greeting.Object.FillParent(4);
        greeting.Rect.OffsetMin = new(Theme.SpacingL, 4);
    }

    void Fill(SceneObject body)
    {
        body.Get<ColumnLayout>()!.Spacing = Theme.SpacingS;
        body.Get<ColumnLayout>()!.Padding = new Insets(Theme.SpacingL, Theme.SpacingS, Theme.SpacingL, Theme.SpacingM);
        tabGroup = body.Tabs([.. tabs.Select(static tab => (tab.Id, ""))]);
        tabGroup.onAwake = false;
        foreach (var (tab, (_, key, notice)) in tabGroup.tabs.Zip(tabs))
        {
            foreach (var text in tab.tabTexts)
                text.Localized(new(Texts.Collection, key));
            collectionTabNotices[notice] = tab.Object.Badge("!").Object.Parent!;
            collectionTabRewards[notice] = tab.Object.IconDisc("check", Theme.GreenBelow, 28).PinAt(new(0, 0.5f), new(28), new(Theme.SpacingS, 2));
        }
        var gridArea = body.Child("grids").SetSize(height: 450);
        scrollView = Grid(gridArea, "collections", CellCollectionView.Cell, CellCollectionView.Size, 3);
        big5crollView = Grid(gridArea, "great finds", CellCollectionView.LargeCell, CellCollectionView.LargeSize, 2);
    }

    static CollectionScrollView Grid(SceneObject parent, string name,
        PooledTemplate<FancyCell<CollectionItemData, CollectionContext>> cell, Vector2 size, int columns)
    {
        var grid = parent.CellList<CollectionScrollView>(450, grid =>
        {
            grid.cellPrefab = cell;
            grid.startAxisCellCount = columns;
            grid.cellSize = size;
        }, name: name);
        grid.Object.FillParent();
        return grid;
    }
}
