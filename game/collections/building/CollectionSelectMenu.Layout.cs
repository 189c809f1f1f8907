namespace Vantor.UI;

partial class CollectionSelectMenu
{
    const float Width = 1216, Height = 596, BelowTopBar = -42;

    static readonly (string Id, string Key, string Notice)[] tabs =
    [
        ("NORMAL", "tab_normal", "NORMAL_"), ("SEASONAL", "tab_seasonal", "NORMAL_SEASONAL"), ("SPECIAL", "tab_special", "SPECIAL_"), ("BIG_5", "tab_big_five", "BIG_5_"),
    ];

    public Button close = null!;

    public static CollectionSelectMenu Build(SceneObject parent, CollectionSelectedMenu selected)
    {
        var home = parent.Child("all collections").Filling();
        home.Art("collections");
        return home.Add<CollectionSelectMenu>(menu =>
        {
            menu.collectionSelectedMenu = selected;
            var panel = home.Panel("", menu.Fill, Width, Height, static () => { });
            panel.Rect!.AnchoredPosition = new(0, BelowTopBar);
            panel.Get<Shape>()!.Style = Theme.Bare;
            panel.Find("paper")!.SetActive(false);
            panel.Find("title")!.Get<Text>()!.Localized(new(Texts.Collection, "collections"));
            menu.close = panel.Find("close")!.Get<Button>()!;
            var head = panel.Find("head")!;
            menu.completedCollectionsText = head.Text("", Theme.OnColour(18, Theme.TealEdge, TextAlign.Right));
            menu.completedCollectionsText.Object.Pinned(new(1, 0.5f), new(260, 30), new(-424, 0));
            menu.networthBar = head.ValueBar(Theme.Green, Theme.GreenBelow, 30, 300);
            menu.networthBar.Object.Pinned(new(1, 0.5f), new(300, 30), new(-86, 0));
            head.Icon("net_worth").Object.Pinned(new(1, 0.5f), new(40), new(-366, 0));
            menu.BuildKeeper(head);
        });
    }

    /// <summary>Builds the portrait and the speech bubble of the woman who runs the building.</summary>
    void BuildKeeper(SceneObject head)
    {
        const float face = 74;
        characterPainel = head.Child("keeper").Pinned(new(0, 0.5f), new(262, 46), new(294, 0));
        characterPainel.Painted(Theme.Panel with { Radius = 20, Edge = 3, Shadow = 6, ShadowDrop = 2 });
        characterPainel.Portrait(CharacterType.DOZAVEVI, ExpressionType.HAPPY, face).Object.Pinned(new(0, 0.5f), new(face), new(-face + 14, 4));
        greeting = characterPainel.Text("", Theme.Body with { Size = 15, MinSize = 10, LineHeight = 1.05f });
        greeting.Object.Filling(4);
        greeting.Rect.OffsetMin = new(Theme.Wide, 4);
    }

    void Fill(SceneObject body)
    {
        body.Get<ColumnGroup>()!.Spacing = Theme.Space;
        body.Get<ColumnGroup>()!.Padding = new Edges(Theme.Wide, Theme.Space, Theme.Wide, Theme.Room);
        tabGroup = body.Tabs([.. tabs.Select(static tab => (tab.Id, ""))]);
        tabGroup.onAwake = false;
        foreach (var (tab, (_, key, notice)) in tabGroup.tabs.Zip(tabs))
        {
            foreach (var text in tab.tabTexts)
                text.Localized(new(Texts.Collection, key));
            collectionTabNotices[notice] = tab.Object.Badge("!").Object.Parent!;
            collectionTabGifts[notice] = tab.Object.Disc("check", Theme.GreenBelow, 28).Pinned(new(0, 0.5f), new(28), new(Theme.Space, 2));
        }
        var room = body.Child("grids").Sized(height: 450);
        scrollView = Grid(room, "collections", CellCollectionView.Cell, CellCollectionView.Size, 3);
        big5crollView = Grid(room, "great finds", CellCollectionView.LargeCell, CellCollectionView.LargeSize, 2);
    }

    static CollectionScrollView Grid(SceneObject room, string name, Template<FancyCell<CollectionItemData, CollectionContext>> cell, Vector2 size, int columns)
    {
        var grid = room.Cells<CollectionScrollView>(450, grid =>
        {
            grid.cellPrefab = cell;
            grid.startAxisCellCount = columns;
            grid.cellSize = size;
        }, name: name);
        grid.Object.Filling();
        return grid;
    }
}
