namespace Vantor.UI;

/// <summary>A component that creates its own cells in a given container.</summary>
public interface ICellListView
{
    SceneObject cellContainer { get; set; }
}

/// <summary>A list for any number of items that has only as many cells as are visible. A cell that leaves the view at one end is reused at the other.</summary>
public abstract class CustomFancyScrollView<TItemData, TContext> : Component, ICellListView where TContext : class, new()
{
    /// <summary>Distance between two cells, as a fraction of the length of the area in which cells exist. It is longer than the visible area.</summary>
    public float cellInterval = 0.2f;

    /// <summary>Position at which the current item is shown, from 0 (start of the area in which cells exist) to 1 (its end).</summary>
    public float scrollOffset = 0.5f;

    /// <summary>True if the list is endless: the first item follows after the last one.</summary>
    public bool loop;

    public SceneObject cellContainer { get; set; } = null!;

    protected readonly List<ReusableCell<TItemData, TContext>> pool = [];
    protected bool initialized;

    /// <summary>Scroll position, counted in items.</summary>
    protected float currentPosition;

    protected IReadOnlyList<TItemData> ItemsSource { get; set; } = [];
    protected TContext Context { get; } = new();

    protected abstract PooledTemplate<ReusableCell<TItemData, TContext>> CellPrefab { get; }

    /// <summary>Called once, before the first cell is created.</summary>
    protected virtual void Initialize() { }

    protected virtual void UpdateContents(IReadOnlyList<TItemData> itemsSource)
    {
        ItemsSource = itemsSource;
        Refresh();
    }

    /// <summary>Updates the positions of the cells.</summary>
    public virtual void Relayout() => UpdatePosition(currentPosition, forceRefresh: false);

    /// <summary>Updates the positions and the content of the cells.</summary>
    public virtual void Refresh() => UpdatePosition(currentPosition, forceRefresh: true);

    protected virtual void UpdatePosition(float position) => UpdatePosition(position, forceRefresh: false);

    /// <summary>Scrolls to a position, which is counted in items.</summary>
    /// <param name="forceRefresh">True to update the content of all cells, false to update only those that show another item now.</param>
    protected void UpdatePosition(float position, bool forceRefresh)
    {
        if (!initialized)
        {
            initialized = true;
            Initialize();
        }

        currentPosition = position;

        // the area in which cells exist begins some items before the current one
        var itemsBefore = scrollOffset / cellInterval;
        var areaStart = position - itemsBefore;
        var firstItem = MathF.Ceiling(areaStart);

        // the cells are placed by fractions of this area, from 0 at its start to 1 at its end
        var firstFraction = (firstItem - areaStart) * cellInterval;
        var fractionAfterLastCell = firstFraction + pool.Count * cellInterval;
        if (fractionAfterLastCell < 1)
            ResizePool(firstFraction);
        UpdateCells(firstFraction, firstItemNumber: (int)firstItem, forceRefresh);
    }

    /// <summary>Creates the missing cells, so that they fill the area in which cells exist from the first cell to the end.</summary>
    /// <param name="firstFraction">The place of the first cell, from 0 (start of the area) to 1 (its end).</param>
    void ResizePool(float firstFraction)
    {
        var lengthToFill = 1 - firstFraction;
        var neededCells = (int)MathF.Ceiling(lengthToFill / cellInterval);
        while (pool.Count < neededCells)
        {
            var cell = CellPrefab.Take(cellContainer);
            cell.SetContext(Context);
            cell.Initialize();
            cell.SetVisible(false);
            pool.Add(cell);
        }
    }

    /// <summary>Gives each visible item a cell, places all cells, and hides those that aren't needed.</summary>
    void UpdateCells(float firstFraction, int firstItemNumber, bool forceRefresh)
    {
        for (var cellNumber = 0; cellNumber < pool.Count; cellNumber++)
        {
            var fraction = firstFraction + cellNumber * cellInterval;
            var isBeyondEnd = fraction > 1;

            // this number can lie before the first item or after the last one, where the items of an endless list begin again
            var itemNumber = firstItemNumber + cellNumber;
            var index = loop ? CircularIndex(itemNumber, ItemsSource.Count) : itemNumber;
            var hasItem = index >= 0 && index < ItemsSource.Count;

            var cell = GetCell(itemNumber);
            if (!hasItem || isBeyondEnd)
            {
                cell.SetVisible(false);
                continue;
            }

            ShowItem(cell, index, forceRefresh);
            cell.UpdatePosition(fraction);
        }
    }

    /// <summary>Returns the cell for an item. The item keeps this cell while the list scrolls.</summary>
    ReusableCell<TItemData, TContext> GetCell(int itemNumber) => pool[CircularIndex(itemNumber, pool.Count)];

    /// <summary>Shows an item in a cell. If the cell already shows it, updates the cell's content only if <paramref name="forceRefresh"/> is true.</summary>
    void ShowItem(ReusableCell<TItemData, TContext> cell, int index, bool forceRefresh)
    {
        var isAlreadyShown = cell.IsVisible && cell.Index == index;
        if (isAlreadyShown && !forceRefresh)
            return;

        cell.Index = index;
        cell.SetVisible(true);
        cell.UpdateContent(ItemsSource[index]);
    }

    /// <summary>Returns the index in a circular list of the given size: the first item follows after the last one.</summary>
    protected static int CircularIndex(int index, int size)
    {
        if (size < 1)
            return 0;

        var remainder = index % size;
        return remainder < 0 ? remainder + size : remainder;
    }

    protected override void OnEnabled()
    {
        if (initialized)
            Refresh();
    }

    protected override void OnDisabled()
    {
        foreach (var cell in pool)
            CellPrefab.Return(cell);
        pool.Clear();
    }
}

/// <summary>A list whose cells share no data.</summary>
public abstract class CustomFancyScrollView<TItemData> : CustomFancyScrollView<TItemData, NullContext>;
