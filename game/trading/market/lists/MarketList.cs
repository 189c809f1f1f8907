namespace Vantor.UI;

/// <summary>A list of items or deals that the player can filter and sort. It covers the global market's room.</summary>
public abstract class MarketList<T> : DeactivateCanvasView
{
    const float Width = 1216, Height = 528, Head = 56;

    /// <summary>Whether the list is about offers or requests.</summary>
    public TypeNegotiation typeNegotiation;
    public GlobalMarketNegotiationMenu globalMarketNegotiationMenu = null!;
    public FiltersData filtersData = new();
    public SorterButton sorterButton = null!;
    public MarketGrid<T> scrollView = null!;
    public Text filterCount = null!;

    /// <summary>Shown while the list is empty.</summary>
    public SceneObject noPossibleNegotiationObj = null!;

    protected List<T> cells = [];

    protected static GlobalMarketData Market => Containers.Get<RuntimeGlobalMarketScriptable>().Data;

    protected abstract RuntimeItemData ItemOf(T cell);

    /// <summary>Removes all filters and restores the default order.</summary>
    protected void ResetFilterAndSorter()
    {
        filtersData.filters = [];
        sorterButton.ResetSorter();
    }

    /// <summary>Shows the cells in the chosen order, without those that the filters exclude.</summary>
    protected void Show(RuntimeSortFilterData order, bool isDescending = true)
    {
        order.SetSorter(sorterButton.sorter, isDescending);
        var cellOf = cells.ToDictionary(ItemOf);
        var shown = order.FilterAndSortItems([.. cellOf.Keys]).ConvertAll(item => cellOf[item]);
        scrollView.UpdateContents(shown);
        noPossibleNegotiationObj.SetActive(shown.Count == 0);
        filterCount.Content = $"{filtersData.filters.Count}";
        filterCount.Object.Parent!.SetActive(filtersData.filters.Count > 0);
        SetInteractableCanvas(true);
    }

    /// <param name="build">Builds the grid.</param>
    /// <param name="back">Runs when the player taps the back arrow; null for a list without one.</param>
    protected static TList Build<TList>(SceneObject page, TypeNegotiation type, string title, string nothing, ItemSorter[] sorters, Func<SceneObject, float, MarketGrid<T>> build, Action<TList>? back)
        where TList : MarketList<T>, new()
    {
        var home = page.Child(title).Filling();
        return home.Add<TList>(list =>
        {
            list.typeNegotiation = type;
            var board = home.Child("board").Pinned(new(0.5f, 0), new(Width, Height), new(0, Theme.Space));
            board.Painted(Theme.Tip with { Fill = Theme.Glass.WithAlpha(0.78f), Radius = 24 });
            list.interactableCanvas = board.Add<CanvasGroup>();
            var left = Theme.Wide;
            if (back is not null)
            {
                var arrow = board.IconButton(Style.Go, "back", () => back(list), Theme.Finger, "to the choice");
                arrow.Object.Pinned(new(0, 1), new(Theme.Finger), new(Theme.Space, -Theme.Gap)).Add<BackButtonUI>(one => one.button = arrow);
                left += Theme.Finger;
            }
            var words = board.Text(new LocalizedText(Texts.GlobalMarket, title), Theme.OnGlass with { Size = 22, Align = TextAlign.Left });
            words.Object.Pinned(new(0, 1), new(640, Theme.Finger), new(left, -Theme.Gap));
            list.sorterButton = SorterButton.Build(board, sorters);
            list.sorterButton.Object.Pinned(new(1, 1), new(290, Theme.Finger), new(-Theme.Space - 158, -Theme.Gap));
            var filters = board.ActionButton(Style.See, new LocalizedText(Texts.GlobalMarket, "filters"), () => Send(new TriggerOpenFilter(list.filtersData)), 146, Theme.Finger, "filters");
            filters.Object.Pinned(new(1, 1), new(146, Theme.Finger), new(-Theme.Space, -Theme.Gap));
            list.filterCount = filters.Object.Badge("");
            var room = board.Child("room").Filling(Theme.Space);
            room.Rect!.OffsetMax = new(-Theme.Space, -Head - Theme.Gap);
            list.scrollView = build(room, Height - Head - Theme.Gap - Theme.Space);
            list.scrollView.Object.Filling();
            var none = board.Text(new LocalizedText(Texts.GlobalMarket, nothing), Theme.OnGlass with { Size = 20, Wraps = true });
            none.Object.Pinned(new(0.5f), new(640, 90));
            list.noPossibleNegotiationObj = none.Object;
            none.Object.SetActive(false);
        });
    }
}

/// <summary>A grid with as many columns as fit into its width.</summary>
public abstract class MarketGrid<T> : FancyGridView<T>
{
    sealed class CellGroup : DefaultCellGroup;

    public Template<FancyCell<T, FancyGridContext>> cellPrefab = null!;

    protected override void SetupCellTemplate() => Setup<CellGroup>(cellPrefab);

    public override void UpdateContents(IReadOnlyList<T> items)
    {
        startAxisCellCount = Math.Max(1, (int)((cellContainer.Rect!.Width + startAxisSpacing) / (cellSize.X + startAxisSpacing)));
        base.UpdateContents(items);
        if (items.Count > 0)
            JumpTo(0, 0);
    }

    public static TGrid Build<TGrid>(SceneObject room, float height, Vector2 cell, Template<FancyCell<T, FancyGridContext>> template) where TGrid : MarketGrid<T>, new() =>
        room.Cells<TGrid>(height, grid => (grid.cellPrefab, grid.cellSize, grid.startAxisSpacing) = (template, cell, Theme.Gap));
}
