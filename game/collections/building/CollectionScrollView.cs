namespace Vantor.UI;

/// <summary>The state that all cells in the grid of collections share.</summary>
public class CollectionContext : FancyGridViewContext
{
    public int SelectedIndex { get; set; } = -1;

    /// <summary>For each collection, the cell that showed it last. The cell may show another collection now, because cells are reused.</summary>
    public Dictionary<CollectionItemData, CellCollectionView> cellCollections = [];
    public CollectionScrollView? collectionScrollView;
}

/// <summary>A grid of collections.</summary>
public class CollectionScrollView : CustomFancyGridView<CollectionItemData, CollectionContext>
{
    public PooledTemplate<ReusableCell<CollectionItemData, CollectionContext>> cellPrefab = null!;

    List<CollectionItemData> items = [];

    public new int DataCount => items.Count;

    protected override void SetupCellTemplate() => Setup<CellGroup>(cellPrefab);

    /// <summary>Shows these collections, beginning with the first one.</summary>
    public void UpdateData(List<CollectionItemData> items)
    {
        // the cells read the size of the grid from here
        Context.collectionScrollView = this;
        Context.cellCollections.Clear();
        this.items = items;

        UpdateContents(items);
        if (items.Count > 0)
            JumpTo(index: 0, Alignment.Middle);
    }

    public void JumpTo(int index, Alignment alignment)
    {
        UpdateSelection(index);
        JumpTo(index, GetAlignment(alignment));
    }

    /// <summary>Scrolls to a collection. Does nothing if the grid doesn't contain it.</summary>
    public void JumpTo(string collectionId, Alignment alignment)
    {
        var index = items.FindIndex(item => item.collectionData.collectionId == collectionId);
        if (index >= 0)
            JumpTo(index, alignment);
    }

    public void ScrollTo(int index, float duration, Ease easing, Alignment alignment)
    {
        UpdateSelection(index);
        ScrollTo(index, duration, easing, GetAlignment(alignment));
    }

    public void UpdateSelection(int index)
    {
        if (Context.SelectedIndex == index)
            return;

        Context.SelectedIndex = index;
        Refresh();
    }

    /// <summary>Returns the alignment as a number from 0 (upper edge) to 1 (lower edge).</summary>
    public static float GetAlignment(Alignment alignment) => (int)alignment * 0.5f;

    public List<CollectionItemData> GetItemsSource() => items;

    public CollectionItemData? GetCollectionitemDataById(string collectionId) => items.Find(item => item.collectionData.collectionId == collectionId);

    public CellCollectionView? GetCellCollectionView(string collectionId) => GetCellCollectionView(GetCollectionitemDataById(collectionId));

    public CellCollectionView? GetCellCollectionView(CollectionItemData? record) => record is null ? null : Context.cellCollections.GetValueOrDefault(record);

    /// <summary>Returns the first visible cell of a collection in which the player can place an item from the storage.</summary>
    public CellCollectionView? FindPlaceableCell()
    {
        var cells = items.ConvertAll(GetCellCollectionView);
        return cells.Find(static cell => cell?.notification.IsActiveInHierarchy == true && cell.collectionButton.CanBeTapped);
    }

    public Vector2 GetCellSize() => cellSize;

    public void SetCellSize(float x, float y) => cellSize = new(x, y);

    public void SetCellCount(int cellCount) => startAxisCellCount = cellCount;

    public Scroller GetScroller() => Scroller;

    public enum Alignment
    {
        Upper = 0,
        Middle = 1,
        Lower = 2,
    }

    sealed class CellGroup : DefaultCellGroup;
}
