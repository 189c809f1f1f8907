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

    protected void UpdatePosition(float position, bool forceRefresh)
    {
        if (!initialized)
        {
            initialized = true;
            Initialize();
        }

        currentPosition = position;
        var start = position - scrollOffset / cellInterval;
        var firstIndex = (int)MathF.Ceiling(start);
        var firstPosition = (MathF.Ceiling(start) - start) * cellInterval;
        if (firstPosition + pool.Count * cellInterval < 1)
            ResizePool(firstPosition);
        UpdateCells(firstPosition, firstIndex, forceRefresh);
    }

    void ResizePool(float firstPosition)
    {
        for (var missing = (int)MathF.Ceiling((1 - firstPosition) / cellInterval) - pool.Count; missing > 0; missing--)
        {
            var cell = CellPrefab.Take(cellContainer);
            cell.SetContext(Context);
            cell.Initialize();
            cell.SetVisible(false);
            pool.Add(cell);
        }
    }

    void UpdateCells(float firstPosition, int firstIndex, bool forceRefresh)
    {
        for (var cellNumber = 0; cellNumber < pool.Count; cellNumber++)
        {
            var index = firstIndex + cellNumber;
            var position = firstPosition + cellNumber * cellInterval;
            var cell = pool[CircularIndex(index, pool.Count)];
            if (loop)
                index = CircularIndex(index, ItemsSource.Count);
            if (index < 0 || index >= ItemsSource.Count || position > 1)
            {
                cell.SetVisible(false);
                continue;
            }

            if (forceRefresh || cell.Index != index || !cell.IsVisible)
            {
                cell.Index = index;
                cell.SetVisible(true);
                cell.UpdateContent(ItemsSource[index]);
            }

            cell.UpdatePosition(position);
        }
    }

    protected static int CircularIndex(int index, int size) => size < 1 ? 0 : index < 0 ? size - 1 + (index + 1) % size : index % size;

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
