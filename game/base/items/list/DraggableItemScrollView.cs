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

    /// <summary>The directions in which the list scrolls while it isn't locked.</summary>
    bool originalHorizontal, originalVertical;

    /// <summary>True while the list can't be scrolled.</summary>
    public bool isLocked { get; private set; }

    SceneObject Content => scrollRect.Content.Object;

    /// <summary>The scroll axis: 0 is horizontal, 1 is vertical.</summary>
    int ScrollAxis => originalHorizontal ? 0 : 1;

    /// <summary>The axis along which each line of cells lies, at right angles to the scroll axis.</summary>
    int LineAxis => 1 - ScrollAxis;

    /// <summary>The number of cells that fit side by side into a line.</summary>
    int CellsPerLine
    {
        get
        {
            // the last cell needs no gap behind it; half a unit more tolerates rounding errors
            var availableLength = scrollRect.Rect.Size[LineAxis] - 2 * padding + cellGap + 0.5f;
            return Math.Max(1, (int)(availableLength / (cellSize[LineAxis] + cellGap)));
        }
    }

    /// <summary>The distance from the start of one line of cells to the start of the next.</summary>
    float LineDistance => cellSize[ScrollAxis] + cellGap;

    protected override void OnCreated()
    {
        originalHorizontal = scrollRect.ScrollsHorizontally;
        originalVertical = scrollRect.ScrollsVertically;
    }

    /// <summary>Locks or unlocks scrolling. The list is locked while one of its cells is dragged.</summary>
    public void SetLockStatus(bool locked)
    {
        isLocked = locked;
        scrollRect.ScrollsHorizontally = originalHorizontal && !locked;
        scrollRect.ScrollsVertically = originalVertical && !locked;

        // a dragged cell leaves its stack, so the next cell of the stack must be shown at its place
        if (stacksIdenticalItems)
            needsArranging = true;
    }

    /// <summary>Returns the distance from the start of the list to the cell, along the scroll axis.</summary>
    float GetDistanceFromStart(ItemCell cell, int cellsPerLine)
    {
        var line = cell.VisiblePosition / cellsPerLine;
        return padding + line * LineDistance;
    }

    /// <summary>Returns whether the whole cell is visible.</summary>
    public bool IsCellInView(ItemCell cell)
    {
        var start = GetDistanceFromStart(cell, CellsPerLine) - scrollRect.ScrollOffset[ScrollAxis];
        var end = start + cellSize[ScrollAxis];
        return start >= 0 && end <= scrollRect.Rect.Size[ScrollAxis];
    }

    /// <summary>Scrolls the list until the cell is in the middle of the view.</summary>
    public void ScrollToCell(ItemCell cell)
    {
        var cellStart = GetDistanceFromStart(cell, CellsPerLine);
        var viewLength = scrollRect.Rect.Size[ScrollAxis];
        var offset = scrollRect.ScrollOffset;
        offset[ScrollAxis] = MathF.Max(0, cellStart + (cellSize[ScrollAxis] - viewLength) / 2);
        scrollRect.ScrollOffset = offset;
    }

    /// <summary>Adds a cell to the list. Its place depends on its <see cref="ItemCell.OrderIndex"/>.</summary>
    public void AddItem(ItemCell cell)
    {
        if (!cells.Contains(cell))
            InsertInOrder(cell);
        if (cell.Object.Parent != Content)
            cell.Object.SetParent(Content, keepWorld: false);

        // a cell that comes back from a slot already has its card
        var hasCard = cell.itemUI is not null;
        if (hasCard && !cellsWithCards.Contains(cell))
            cellsWithCards.Add(cell);

        // the cells get their positions at the end of this frame
        needsArranging = true;
    }

    void InsertInOrder(ItemCell cell)
    {
        var index = cells.Count;
        while (index > 0 && cells[index - 1].OrderIndex > cell.OrderIndex)
            index--;
        cells.Insert(index, cell);
    }

    /// <summary>Removes a cell without destroying it.</summary>
    public void RemoveItem(ItemCell cell)
    {
        cells.Remove(cell);
        cellsWithCards.Remove(cell);
        needsArranging = true;

        // outside the list, the cell has no position and isn't part of a stack
        cell.LastVisiblePosition = null;
        cell.StackSize = 1;
        cell.ShowStackSize();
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
        var hasBeenResized = shownArea.Size != scrollRect.Rect.Size;
        var hasScrolled = shownArea.Offset != scrollRect.ScrollOffset;
        if (needsArranging || hasBeenResized)
            ArrangeCells();
        else if (hasScrolled)
            UpdateCards();
    }

    /// <summary>Places all cells, and creates the cards of those that are visible.</summary>
    public void ArrangeCells()
    {
        needsArranging = false;

        // an empty list can't keep its scroll position, so store it until the list has cells again
        var isEmpty = cells.Count == 0;
        if (isEmpty)
            offsetToRestore ??= scrollRect.ScrollOffset;

        AssignPositions();
        PlaceCells();
        if (!isEmpty)
            RestoreScrollPosition();
        UpdateCards();
    }

    /// <summary>Moves all cells to their positions, and makes the content of the scroll view long enough for them.</summary>
    void PlaceCells()
    {
        var cellsPerLine = CellsPerLine;
        var lineMargin = GetLineMargin(cellsPerLine);
        foreach (var cell in cells)
        {
            cell.ShowStackSize();
            if (!IsDragged(cell))
                PlaceCell(cell, cellsPerLine, lineMargin);
        }

        SetContentLength(cellsPerLine);
    }

    /// <summary>Scrolls to the position that was stored while the list was empty. Does nothing if there is none.</summary>
    void RestoreScrollPosition()
    {
        if (offsetToRestore is null)
            return;

        scrollRect.ScrollOffset = offsetToRestore.Value;
        offsetToRestore = null;
    }

    /// <summary>Returns the space before the first cell of each line. It is as large as the space after the last cell of a full line.</summary>
    float GetLineMargin(int cellsPerLine)
    {
        // the last cell has no gap behind it, so one gap is added again
        var spaceBesideCells = scrollRect.Rect.Size[LineAxis] - cellsPerLine * (cellSize[LineAxis] + cellGap) + cellGap;
        return spaceBesideCells / 2;
    }

    /// <summary>Moves a cell to the place that belongs to its <see cref="ItemCell.VisiblePosition"/>.</summary>
    void PlaceCell(ItemCell cell, int cellsPerLine, float lineMargin)
    {
        var oldCentre = cell.Rect.AnchoredPosition;
        var centre = GetCellCentre(cell, cellsPerLine, lineMargin);
        cell.Rect.Placement = new(Anchor.TopLeft, Anchor.TopLeft, Anchor.Centre, centre, cellSize);
        cell.FitContent();
        cell.AnimateMove(oldPositionOffset: oldCentre - cell.Rect.AnchoredPosition);
    }

    /// <summary>Returns where the centre of a cell belongs, relative to the list's upper left corner.</summary>
    Vector2 GetCellCentre(ItemCell cell, int cellsPerLine, float lineMargin)
    {
        var distance = cellSize / 2;
        distance[ScrollAxis] += GetDistanceFromStart(cell, cellsPerLine);

        var indexInLine = cell.VisiblePosition % cellsPerLine;
        distance[LineAxis] += lineMargin + indexInLine * (cellSize[LineAxis] + cellGap);

        // the cells are to the right of the corner and below it. Positions below it are negative
        return new(distance.X, -distance.Y);
    }

    /// <summary>Makes the content of the scroll view as long as all lines of cells together.</summary>
    void SetContentLength(int cellsPerLine)
    {
        var lineCount = (frontCells.Count + cellsPerLine - 1) / cellsPerLine;
        var size = scrollRect.Content.SizeDelta;
        size[ScrollAxis] = 2 * padding + lineCount * LineDistance - cellGap;
        scrollRect.Content.SizeDelta = size;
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
            cell.StackSize = 1;
            if (stacksIdenticalItems && stackPositions.TryGetValue(cell.PropertiesForStacking, out var stackPosition))
                AddToStack(cell, stackPosition);
            else
                AddAtNextPosition(cell);
        }
    }

    void AddAtNextPosition(ItemCell cell)
    {
        var nextPosition = frontCells.Count;
        cell.VisiblePosition = nextPosition;
        frontCells.Add(cell);

        // identical items that follow are stacked at this position
        if (stacksIdenticalItems)
            stackPositions.Add(cell.PropertiesForStacking, nextPosition);
    }

    /// <summary>Adds a cell to the stack at this position. Cells that are being dragged don't count as part of the stack.</summary>
    void AddToStack(ItemCell cell, int stackPosition)
    {
        cell.VisiblePosition = stackPosition;
        if (IsDragged(cell))
            return;

        // while the front cell is dragged, this cell takes its place
        var frontCell = frontCells[stackPosition];
        if (IsDragged(frontCell))
        {
            frontCells[stackPosition] = cell;
            return;
        }

        // otherwise, the front cell hides this one
        frontCell.StackSize++;
        cell.SetContentVisible(false);
        cellsWithCards.Remove(cell);
    }

    /// <summary>Creates the missing cards of the cells that are visible now or will be soon.</summary>
    void UpdateCards()
    {
        // OnLateStep calls this method again when this area has changed
        shownArea = (scrollRect.ScrollOffset, scrollRect.Rect.Size);
        ForgetCardsOutsideList();

        var (firstLine, endLine) = GetLinesNearView();
        var cellsPerLine = CellsPerLine;
        var endIndex = Math.Min(frontCells.Count, endLine * cellsPerLine);
        for (var index = firstLine * cellsPerLine; index < endIndex; index++)
        {
            var cell = frontCells[index];
            var hasCard = cell.itemUI is not null;
            if (!hasCard && !IsDragged(cell))
                AddCard(cell);
        }
    }

    /// <summary>Stops counting the cards of cells that have left the list. These cells keep their cards.</summary>
    void ForgetCardsOutsideList()
    {
        for (var index = cellsWithCards.Count - 1; index >= 0; index--)
            if (!IsCellInList(cellsWithCards[index]))
                cellsWithCards.RemoveAt(index);
    }

    /// <summary>Returns the visible lines of cells, with one more line before them and one after them. The end line isn't included.</summary>
    (int FirstLine, int EndLine) GetLinesNearView()
    {
        var visibleStart = shownArea.Offset[ScrollAxis] - padding;
        var visibleEnd = visibleStart + shownArea.Size[ScrollAxis];
        var firstVisibleLine = (int)MathF.Floor(visibleStart / LineDistance);
        var endOfVisibleLines = (int)MathF.Ceiling(visibleEnd / LineDistance);
        return (Math.Max(0, firstVisibleLine - 1), endOfVisibleLines + 1);
    }

    /// <summary>Returns whether the cell lies in the list. Returns false while the cell is being dragged.</summary>
    public bool IsCellInList(ItemCell cell) => !cell.IsDestroyed && cell.Object.Parent == Content;

    /// <summary>Returns whether a cell of this list is being dragged, so that it lies outside the scroll view.</summary>
    bool IsDragged(ItemCell cell) => !IsCellInList(cell);

    /// <summary>Creates the card of a cell. If there are too many cards, first removes the one that is farthest away.</summary>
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
    public void ResetScroll()
    {
        scrollRect.ScrollOffset = Vector2.Zero;
        offsetToRestore = null;
    }

    /// <summary>The current scroll position. While the list is empty, this is the position that will be restored.</summary>
    public Vector2 ScrollPosition => offsetToRestore ?? scrollRect.ScrollOffset;

    /// <summary>Sets the scroll position that is used as soon as the list has cells.</summary>
    public void SetStartScrollPosition(Vector2 offset) => offsetToRestore = offset;
}
