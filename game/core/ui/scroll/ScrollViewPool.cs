namespace Vantor.UI;

/// <summary>A plain list with one pooled cell for each item.</summary>
public abstract class ScrollViewPool<TItem, TContext> : Component where TContext : class, new()
{
    public ScrollView scrollView = null!;
    public Template<ScrollViewItemCell<TItem, TContext>> cellPrefab = null!;

    /// <summary>Keeps the cells that stand when the items change.</summary>
    public bool spawnIfNecessary;

    readonly ObjectPool<ScrollViewItemCell<TItem, TContext>> cellPool = new();

    protected IReadOnlyList<TItem> items = [];

    public TContext Context { get; } = new();

    public virtual void Dispose() => cellPool.DespawnAll();

    public virtual void UpdateContents(IReadOnlyList<TItem> newItems)
    {
        items = newItems;
        if (!spawnIfNecessary)
            Dispose();
        cellPool.AjustTheNumberOfCells(cellPrefab, scrollView.Content.Object, items.Count);
        for (var index = 0; index < items.Count; index++)
        {
            cellPool[index].SetContext(Context);
            cellPool[index].UpdateContent(items[index]);
        }
    }

    /// <summary>Scrolls until the cell of an item is seen.</summary>
    public void JumpTo(int index) => scrollView.BringChildIntoView(cellPool[index].Rect);

    public List<ScrollViewItemCell<TItem, TContext>> GetCells() => [.. cellPool.poolList];
}

/// <summary>Shows one item of a plain list.</summary>
public abstract class ScrollViewItemCell<TItem, TContext> : Component where TContext : class
{
    public TContext Context { get; private set; } = null!;

    public void SetContext(TContext context) => Context = context;

    public abstract void UpdateContent(TItem item);
}
