namespace Vantor.UI;

/// <summary>A simple scrolling list with one pooled cell for each item.</summary>
public abstract class ScrollViewPool<TItem, TContext> : Component where TContext : class, new()
{
    public ScrollView scrollView = null!;
    public PooledTemplate<ScrollViewItemCell<TItem, TContext>> cellPrefab = null!;

    /// <summary>True if existing cells are kept when the items change, and only missing cells are added or surplus ones removed.</summary>
    public bool spawnIfNecessary;

    readonly ObjectPool<ScrollViewItemCell<TItem, TContext>> cellPool = new();

    protected IReadOnlyList<TItem> items = [];

    public TContext Context { get; } = new();

    /// <summary>Removes all cells.</summary>
    public virtual void Dispose() => cellPool.DespawnAll();

    void RemoveAllCells() => Dispose();

    public virtual void UpdateContents(IReadOnlyList<TItem> newItems)
    {
        items = newItems;
        var mustReplaceCells = !spawnIfNecessary;
        if (mustReplaceCells)
            RemoveAllCells();
        cellPool.AjustTheNumberOfCells(cellPrefab, scrollView.Content.Object, items.Count);

        for (var index = 0; index < items.Count; index++)
        {
            cellPool[index].SetContext(Context);
            cellPool[index].UpdateContent(items[index]);
        }
    }

    /// <summary>Removes a single cell. Call <see cref="UpdateContents"/> afterwards, without its item. The other cells then keep their items.</summary>
    public void RemoveCell(ScrollViewItemCell<TItem, TContext> cell) => cellPool.Despawn(cell);

    /// <summary>Scrolls until an item is visible.</summary>
    public void JumpTo(int index) => scrollView.BringChildIntoView(cellPool[index].Rect);

    public List<ScrollViewItemCell<TItem, TContext>> GetCells() => [.. cellPool.poolList];
}

/// <summary>A cell of a <see cref="ScrollViewPool{TItem, TContext}"/>.</summary>
public abstract class ScrollViewItemCell<TItem, TContext> : Component where TContext : class
{
    public TContext Context { get; private set; } = null!;

    public void SetContext(TContext sharedData) => Context = sharedData;

    public abstract void UpdateContent(TItem item);
}
