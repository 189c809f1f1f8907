namespace Vantor.UI;

/// <summary>Arranges the cells of a list and creates cards only for the visible ones, so that lists can be of any length.</summary>
public class DraggableItemScrollView : Component
{
    /// <summary>The maximum number of item cards that exist at the same time. Cells that are scrolled out of view keep their cards up to this number.</summary>
    const int MaxCardCount = 90;

    public ScrollView scrollRect = null!;
    public Vector2 cellSize = new(118, 154);
    public float cellGap = 10;
    public float padding = 10;

    /// <summary>True to stack identical items. The front card shows their number.</summary>
    public bool stacksIdenticalItems;

    /// <summary>The cells in the order of the list, including a cell that is being dragged.</summary>
    public IReadOnlyList<ItemCell> myItems => cells;

    readonly List<ItemCell> cells = [];

    /// <summary>The cells that aren't hidden behind others: single cells, and the front cell of each stack of identical items.</summary>
    readonly List<ItemCell> frontCells = [];
    readonly Dictionary<ItemCell.StackingProperties, int> stackPositions = [];
    readonly List<ItemCell> cellsWithCards = [];
    bool needsArranging;
    (Vector2 Offset, Vector2 Size) shownArea;

    /// <summary>The scroll position to restore when the list has cells again, or null.</summary>
    Vector2? offsetToRestore;

    // whether the list can scroll horizontally and vertically while scrolling isn't locked
    bool originalHorizontal, originalVertical;

    /// <summary>True while the list can't be scrolled.</summary>
    public bool isLocked { get; private set; }

    SceneObject Content => scrollRect.Content.Object;

    /// <summary>The scroll axis: 0 is horizontal, 1 is vertical.</summary>
    int ScrollAxis => originalHorizontal ? 0 : 1;

    /// <summary>The number of cells in each line, at right angles to the scroll direction.</summary>
    int CellsAcross => Math.Max(1, (int)((scrollRect.Rect.Size[1 - ScrollAxis] - 2 * padding + cellGap + 0.5f) / (cellSize[1 - ScrollAxis] + cellGap)));

    float CellDistance => cellSize[ScrollAxis] + cellGap;

    protected override void OnCreated() => (originalHorizontal, originalVertical) = (scrollRect.ScrollsHorizontally, scrollRect.ScrollsVertically);

    /// <summary>Locks or unlocks scrolling. The list is locked while one of its cells is dragged.</summary>
    public void SetLockStatus(bool locked)
    {
        isLocked = locked;
        scrollRect.ScrollsHorizontally = originalHorizontal && !locked;
        scrollRect.ScrollsVertically = originalVertical && !locked;

        // update the stacks: when a stack's front cell is dragged away, the next cell must take its place
        needsArranging |= stacksIdenticalItems;
    }

    float GetCellOffset(ItemCell cell) => padding + cell.VisiblePosition / CellsAcross * CellDistance;

    /// <summary>Returns whether the whole cell is visible.</summary>
    public bool IsCellInView(ItemCell cell) =>
        GetCellOffset(cell) - scrollRect.ScrollOffset[ScrollAxis] is >= 0 and var start && start + cellSize[ScrollAxis] <= scrollRect.Rect.Size[ScrollAxis];

    /// <summary>Scrolls the list until the cell is in the middle of the view.</summary>
    public void ScrollToCell(ItemCell cell)
    {
        var offset = scrollRect.ScrollOffset;
        offset[ScrollAxis] = MathF.Max(0, GetCellOffset(cell) + (cellSize[ScrollAxis] - scrollRect.Rect.Size[ScrollAxis]) / 2);
        scrollRect.ScrollOffset = offset;
    }

    /// <summary>Adds a cell at the position that its <see cref="ItemCell.OrderIndex"/> gives.</summary>
    public void AddItem(ItemCell cell)
    {
        if (!cells.Contains(cell))
        {
            var index = cells.Count;
            while (index > 0 && cells[index - 1].OrderIndex > cell.OrderIndex)
                index--;
            cells.Insert(index, cell);
        }

        if (cell.Object.Parent != Content)
            cell.Object.SetParent(Content, keepWorld: false);
        if (cell.itemUI is not null && !cellsWithCards.Contains(cell))
            cellsWithCards.Add(cell);
        needsArranging = true;
    }

    public void RemoveItem(ItemCell cell)
    {
        cells.Remove(cell);
        cellsWithCards.Remove(cell);
        cell.StackSize = 1;
        cell.LastVisiblePosition = null;
        cell.ShowStackSize();
        needsArranging = true;
    }

    /// <summary>Removes all cells without destroying them.</summary>
    public void ClearListItem()
    {
        cells.Clear();
        cellsWithCards.Clear();
        needsArranging = true;
    }

    protected override void OnLateStep()
    {
        if (needsArranging || shownArea.Size != scrollRect.Rect.Size)
            ArrangeCells();
        else if (shownArea.Offset != scrollRect.ScrollOffset)
            UpdateCards();
    }

    /// <summary>Updates the position of every cell.</summary>
    public void ArrangeCells()
    {
        needsArranging = false;
        if (cells.Count == 0)
            offsetToRestore ??= scrollRect.ScrollOffset;
        AssignPositions();
        var lines = CellsAcross;
        var crossAxisSize = scrollRect.Rect.Size[1 - ScrollAxis];
        var margin = (crossAxisSize - lines * (cellSize[1 - ScrollAxis] + cellGap) + cellGap) / 2;
        foreach (var cell in cells)
        {
            cell.ShowStackSize();
            if (!IsCellInList(cell))
                continue;
            var scrollAxisPosition = padding + cell.VisiblePosition / lines * CellDistance + cellSize[ScrollAxis] / 2;
            var crossAxisPosition = margin + cell.VisiblePosition % lines * (cellSize[1 - ScrollAxis] + cellGap) + cellSize[1 - ScrollAxis] / 2;
            var before = cell.Rect.AnchoredPosition;
            cell.Rect.Placement = new(new(0, 1), new(0, 1), new(0.5f),
                ScrollAxis == 0 ? new(scrollAxisPosition, -crossAxisPosition) : new(crossAxisPosition, -scrollAxisPosition), cellSize);
            cell.FitContent();
            cell.AnimateMove(before - cell.Rect.AnchoredPosition);
        }

        var length = 2 * padding + (frontCells.Count + lines - 1) / lines * CellDistance - cellGap;
        scrollRect.Content.SizeDelta = ScrollAxis == 0 ? new(length, scrollRect.Content.SizeDelta.Y) : new(scrollRect.Content.SizeDelta.X, length);
        if (cells.Count > 0 && offsetToRestore is { } position)
        {
            scrollRect.ScrollOffset = position;
            offsetToRestore = null;
        }

        UpdateCards();
    }

    /// <summary>
    /// Sets the position of each cell in the list. Identical items form a stack at one position, and only the cell at the front of the stack shows its item.
    /// </summary>
    void AssignPositions()
    {
        frontCells.Clear();
        stackPositions.Clear();
        foreach (var cell in cells)
        {
            cell.VisiblePosition = frontCells.Count;
            cell.StackSize = 1;
            if (!stacksIdenticalItems || stackPositions.TryAdd(cell.PropertiesForStacking, cell.VisiblePosition))
            {
                frontCells.Add(cell);
                continue;
            }

            cell.VisiblePosition = stackPositions[cell.PropertiesForStacking];
            var front = frontCells[cell.VisiblePosition];
            if (!IsCellInList(cell))
                continue;
            if (!IsCellInList(front))
            {
                // the stack's front cell is being dragged, so this cell takes its place
                frontCells[cell.VisiblePosition] = cell;
                continue;
            }

            front.StackSize++;
            cell.SetContentVisible(false);
            cellsWithCards.Remove(cell);
        }
    }

    void UpdateCards()
    {
        shownArea = (scrollRect.ScrollOffset, scrollRect.Rect.Size);
        var lines = CellsAcross;
        var start = shownArea.Offset[ScrollAxis] - padding;

        // also create the cards of one row before the visible rows and of one row after them
        var first = Math.Max(0, (int)MathF.Floor(start / CellDistance) - 1) * lines;
        var end = Math.Min(frontCells.Count, ((int)MathF.Ceiling((start + shownArea.Size[ScrollAxis]) / CellDistance) + 1) * lines);
        for (var index = cellsWithCards.Count - 1; index >= 0; index--)
            if (!IsCellInList(cellsWithCards[index]))
                cellsWithCards.RemoveAt(index);
        for (var index = first; index < end; index++)
            if (frontCells[index].itemUI is null && IsCellInList(frontCells[index]))
                AddCard(frontCells[index]);
    }

    /// <summary>Returns whether the cell lies in the list. Returns false while the cell is being dragged.</summary>
    public bool IsCellInList(ItemCell cell) => !cell.IsDestroyed && cell.Object.Parent == Content;

    void AddCard(ItemCell cell)
    {
        if (cellsWithCards.Count >= MaxCardCount)
            RemoveFarthestCard(cell.VisiblePosition);
        cell.SetContentVisible(true);
        cellsWithCards.Add(cell);
    }

    /// <summary>Removes the card of the cell that is farthest from a position.</summary>
    void RemoveFarthestCard(int position)
    {
        var farthest = cellsWithCards[0];
        foreach (var cell in cellsWithCards)
            if (Math.Abs(cell.VisiblePosition - position) > Math.Abs(farthest.VisiblePosition - position))
                farthest = cell;
        farthest.SetContentVisible(false);
        cellsWithCards.Remove(farthest);
    }

    /// <summary>Scrolls to the start of the list.</summary>
    public void ResetScroll() => (scrollRect.ScrollOffset, offsetToRestore) = (Vector2.Zero, null);

    /// <summary>The current scroll position. While the list is empty, this is the position that will be restored.</summary>
    public Vector2 ScrollPosition => offsetToRestore ?? scrollRect.ScrollOffset;

    /// <summary>Sets the scroll position that is used as soon as the list has cells.</summary>
    public void SetStartScrollPosition(Vector2 offset) => offsetToRestore = offset;
}
