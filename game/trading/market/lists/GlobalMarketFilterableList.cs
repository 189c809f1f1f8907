namespace Vantor.UI;

/// <summary>The base of the global market's lists of items or deals, which the player can filter and sort.</summary>
public abstract class GlobalMarketFilterableList<T> : DeactivateCanvasView
{
    const float ListWidth = 1216, ListHeight = 528, HeaderHeight = 56;

    /// <summary>Distance from the lower edge of the screen to the middle of the list's header.</summary>
    public const float HeaderMiddleHeight = Theme.SpacingS + ListHeight - HeaderHeight / 2;

    /// <summary>The type of the deals that the list is for: offers or requests.</summary>
    public TypeNegotiation typeNegotiation;
    public GlobalMarketNegotiationMenu globalMarketNegotiationMenu = null!;
    public FiltersData filtersData = new();
    public SorterButton sorterButton = null!;
    public GlobalMarketGrid<T> scrollView = null!;
    public Text filterCountText = null!;

    /// <summary>The text that is shown while the list is empty.</summary>
    public SceneObject noPossibleNegotiationObj = null!;

    protected List<T> cells = [];

    protected static GlobalMarketData Market => GameData.GlobalMarket;

    protected abstract RuntimeItemData GetCellItem(T cell);

    /// <summary>Removes all filters and restores the default order.</summary>
    protected void ResetFilterAndSorter()
    {
        filtersData.filters = [];
        sorterButton.ResetSorter();
    }

    /// <summary>Shows the cells in the selected order, without those that the filters exclude. Afterwards, the player can use the list.</summary>
    /// <param name="filtersAndOrder">Contains the filters. This method adds the selected order.</param>
    protected void ShowCells(RuntimeSortFilterData filtersAndOrder, bool isDescending = true)
    {
        filtersAndOrder.SetSorter(sorterButton.sorter, isDescending);

        // filters and sorts the items of the cells, and then shows the cells in the same order
        var cellsByItem = cells.ToDictionary(GetCellItem);
        var shownItems = filtersAndOrder.FilterAndSortItems([.. cellsByItem.Keys]);
        scrollView.UpdateContents(shownItems.ConvertAll(item => cellsByItem[item]));
        noPossibleNegotiationObj.SetActive(shownItems.Count == 0);

        ShowFilterCount();
        SetInteractableCanvas(true);
    }

    /// <summary>Shows the number of active filters on a badge at the button that opens the filters. Hides the badge if there are none.</summary>
    void ShowFilterCount()
    {
        var filterCount = filtersData.filters.Count;
        filterCountText.Content = $"{filterCount}";
        var badge = filterCountText.Object.Parent!;
        badge.SetActive(filterCount > 0);
    }

    /// <param name="buildGrid">Builds the list's grid as a child of the given object, with the given height.</param>
    /// <param name="onBack">Called when the player taps the back arrow; null for a list without this arrow.</param>
    protected static TList Build<TList>(SceneObject parent, TypeNegotiation type, string titleKey, string emptyTextKey,
        ItemSorter[] sorters, Func<SceneObject, float, GlobalMarketGrid<T>> buildGrid, Action<TList>? onBack)
        where TList : GlobalMarketFilterableList<T>, new()
    {
        var root = parent.AddChild(titleKey).FillParent();
        return root.Add<TList>(list =>
        {
            list.typeNegotiation = type;
            var board = root.AddChild("board").PinAt(Anchor.Bottom, size: new(ListWidth, ListHeight), offset: new(0, Theme.SpacingS));
            board.AddBackground(Theme.Tooltip with { FillColour = Theme.DarkGlass.WithAlpha(0.78f), CornerRadius = 24 });
            list.interactableCanvas = board.Add<CanvasGroup>();

            if (onBack is not null)
                AddBackButton(board, () => onBack(list));
            var backButtonWidth = onBack is null ? 0 : Theme.MinTouchSize;
            AddTitle(board, titleKey, left: Theme.SpacingL + backButtonWidth);
            list.BuildSorterAndFilters(board, sorters);

            var gridArea = board.AddChild("room").FillParent(Theme.SpacingS);
            gridArea.Rect!.OffsetMax = new(-Theme.SpacingS, -HeaderHeight - Theme.SpacingXS);
            list.scrollView = buildGrid(gridArea, ListHeight - HeaderHeight - Theme.SpacingXS - Theme.SpacingS);
            list.scrollView.FillParent();
            list.BuildEmptyText(board, emptyTextKey);
        });
    }

    /// <summary>Builds the text that is shown while the list is empty.</summary>
    void BuildEmptyText(SceneObject board, string textKey)
    {
        var emptyText = board.AddText(new LocalizedText(TextTables.GlobalMarket, textKey), Theme.TextOnGlass with { FontSize = 20, Wraps = true });
        emptyText.PinAt(Anchor.Centre, size: new(640, 90));
        noPossibleNegotiationObj = emptyText.Object;
        noPossibleNegotiationObj.SetActive(false);
    }

    static void AddBackButton(SceneObject board, Action onBack)
    {
        var arrow = board.AddIconButton(ButtonStyle.Accent, "back", onBack, size: Theme.MinTouchSize, name: "to the choice");
        arrow.PinAt(Anchor.TopLeft, size: new(Theme.MinTouchSize), offset: new(Theme.SpacingS, -Theme.SpacingXS));
        arrow.Object.Add<BackButtonUI>(backButton => backButton.button = arrow);
    }

    static void AddTitle(SceneObject board, string titleKey, float left)
    {
        var title = board.AddText(new LocalizedText(TextTables.GlobalMarket, titleKey), Theme.TextOnGlass with { FontSize = 22, Align = TextAlign.Left });
        title.PinAt(Anchor.TopLeft, size: new(640, Theme.MinTouchSize), offset: new(left, -Theme.SpacingXS));
    }

    /// <summary>Builds the button that sorts the list, and to its right the one that opens the filters.</summary>
    void BuildSorterAndFilters(SceneObject board, ItemSorter[] sorters)
    {
        const float filterButtonWidth = 146, gap = 12;
        const float sorterDistanceFromRight = Theme.SpacingS + filterButtonWidth + gap;
        sorterButton = SorterButton.Build(board, sorters);
        sorterButton.PinAt(Anchor.TopRight, size: new(290, Theme.MinTouchSize), offset: new(-sorterDistanceFromRight, -Theme.SpacingXS));

        var filterButton = board.AddActionButton(ButtonStyle.Navigation, new LocalizedText(TextTables.GlobalMarket, "filters"),
            OpenFilterPopup, filterButtonWidth, Theme.MinTouchSize, name: "filters");
        filterButton.PinAt(Anchor.TopRight, size: new(filterButtonWidth, Theme.MinTouchSize), offset: new(-Theme.SpacingS, -Theme.SpacingXS));
        filterCountText = filterButton.Object.AddNumberBadge("");
    }

    void OpenFilterPopup() => Send(new TriggerOpenFilter(filtersData));
}

/// <summary>A grid that has as many columns as fit into its width.</summary>
public abstract class GlobalMarketGrid<T> : FancyGridView<T>
{
    public PooledTemplate<ReusableCell<T, FancyGridContext>> cellPrefab = null!;

    protected override void SetupCellTemplate() => Setup<CellGroup>(cellPrefab);

    /// <summary>Shows new items, with as many columns as fit into the width. Scrolls back to the first item.</summary>
    public override void UpdateContents(IReadOnlyList<T> items)
    {
        // each column takes a gap, except the last one. So one gap is added to the width
        var columnGap = startAxisSpacing;
        var columnCount = (int)((cellContainer.Rect!.Width + columnGap) / (cellSize.X + columnGap));
        startAxisCellCount = Math.Max(1, columnCount);

        base.UpdateContents(items);
        if (items.Count > 0)
            JumpTo(itemIndex: 0, alignment: 0);
    }

    public static TGrid Build<TGrid>(SceneObject parent, float height, Vector2 cellSize, PooledTemplate<ReusableCell<T, FancyGridContext>> template)
        where TGrid : GlobalMarketGrid<T>, new() => parent.AddCellList<TGrid>(height, grid =>
        {
            grid.cellPrefab = template;
            grid.cellSize = cellSize;
            grid.startAxisSpacing = Theme.SpacingXS;
        });

    sealed class CellGroup : DefaultCellGroup;
}
