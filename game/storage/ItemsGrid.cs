namespace Vantor;

/// <summary>Grid of item cells. Filters and sorts the items by its settings, and shows at most a given number of them. The cells can't be dragged.</summary>
public class ItemsGrid : Component
{
    public DraggableItemScrollView scrollRect = null!;
    public SorterItemsSettings sorterItemsSettings = new();

    /// <summary>The maximum number of items that <see cref="FillGrid"/> shows.</summary>
    public int limitItems = 20;
    public PooledTemplate<ItemCell> itemPrefab = null!;

    readonly List<ItemCell> itemCells = [];

    public IReadOnlyList<ItemCell> ItemCells => itemCells;

    public void FillGrid(List<RuntimeItemData> items)
    {
        foreach (var item in HelperItemsSorter.SorterItems(sorterItemsSettings, items).Accepted.Take(limitItems))
            InitializeItem(item);
    }

    /// <summary>Adds a cell for an item at the end of the grid.</summary>
    public ItemCell InitializeItem(RuntimeItemData item)
    {
        var cell = ItemCell.Create(itemPrefab, scrollRect.scrollRect.Content.Object);
        cell.SetItem(item).Forget();
        itemCells.Add(cell);
        scrollRect.AddItem(cell);
        return cell;
    }

    public void Clear()
    {
        scrollRect.ResetScroll();
        scrollRect.ClearListItem();
        itemCells.ForEach(static cell => cell.Object.Destroy());
        itemCells.Clear();
    }
}
