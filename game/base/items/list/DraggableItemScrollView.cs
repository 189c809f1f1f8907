namespace Vantor.UI;

/// <summary>Arranges the cells of a list and creates cards only for the visible ones, so that lists can be of any length.</summary>
public class DraggableItemScrollView : Component
{
    /// <summary>The number of cells that keep their cards outside the view, so that scrolling back is fast.</summary>
    const int MostFaces = 90;

    public ScrollView scrollRect = null!;
    public Vector2 cellSize = new(118, 154);
    public float gap = 10;
    public float padding = 10;

    /// <summary>True to stack identical items, with their number on the front one.</summary>
    public bool hasPiles;

    /// <summary>The cells in their order. A cell that is being dragged is included, and its position stays free.</summary>
    public IReadOnlyList<ItemCell> myItems => cells;

    readonly List<ItemCell> cells = [];

    /// <summary>The cells with a position of their own: all single cells, and the front one of each stack.</summary>
    readonly List<ItemCell> fronts = [];
    readonly Dictionary<ItemCell.Likeness, int> piles = [];
    readonly List<ItemCell> worn = [];
    bool isChanged;
    (Vector2 Offset, Vector2 Size) shownAt;

    /// <summary>The scroll position to restore when the list has cells again, or null.</summary>
    Vector2? returnsTo;

    // the scroll directions while the list is not locked
    bool originalHorizontal, originalVertical;

    /// <summary>True while the list can't be scrolled.</summary>
    public bool isLocked { get; private set; }

    SceneObject Content => scrollRect.Content.Object;

    /// <summary>The scroll axis: 0 is horizontal, 1 is vertical.</summary>
    int Axis => originalHorizontal ? 0 : 1;

    /// <summary>The number of cells side by side across the scroll axis.</summary>
    int Lines => Math.Max(1, (int)((scrollRect.Rect.Size[1 - Axis] - 2 * padding + gap + 0.5f) / (cellSize[1 - Axis] + gap)));

    float Pitch => cellSize[Axis] + gap;

    protected override void OnCreated() => (originalHorizontal, originalVertical) = (scrollRect.Horizontal, scrollRect.Vertical);

    /// <summary>Locks or unlocks scrolling. The list is locked while one of its cells is dragged.</summary>
    public void SetLockStatus(bool locked)
    {
        isLocked = locked;
        scrollRect.Horizontal = originalHorizontal && !locked;
        scrollRect.Vertical = originalVertical && !locked;
        // while the front cell of a stack is dragged, the next one takes its position
        isChanged |= hasPiles;
    }

    float StartOf(ItemCell cell) => padding + cell.Place / Lines * Pitch;

    /// <summary>Returns whether the whole cell is visible.</summary>
    public bool IsInView(ItemCell cell) => StartOf(cell) - scrollRect.Offset[Axis] is >= 0 and var start && start + cellSize[Axis] <= scrollRect.Rect.Size[Axis];

    /// <summary>Scrolls until the cell is in the middle.</summary>
    public void Reveal(ItemCell cell)
    {
        var offset = scrollRect.Offset;
        offset[Axis] = MathF.Max(0, StartOf(cell) + (cellSize[Axis] - scrollRect.Rect.Size[Axis]) / 2);
        scrollRect.Offset = offset;
    }

    /// <summary>Adds a cell at the position that its <see cref="ItemCell.Rank"/> gives.</summary>
    public void AddItem(ItemCell cell)
    {
        if (!cells.Contains(cell))
        {
            var index = cells.Count;
            while (index > 0 && cells[index - 1].Rank > cell.Rank)
                index--;
            cells.Insert(index, cell);
        }
        if (cell.Object.Parent != Content)
            cell.Object.SetParent(Content, keepWorld: false);
        if (cell.itemUI is not null && !worn.Contains(cell))
            worn.Add(cell);
        isChanged = true;
    }

    public void RemoveItem(ItemCell cell)
    {
        cells.Remove(cell);
        worn.Remove(cell);
        (cell.Pile, cell.SettledAt) = (1, null);
        cell.ShowPile();
        isChanged = true;
    }

    /// <summary>Removes all cells without destroying them.</summary>
    public void ClearListItem()
    {
        cells.Clear();
        worn.Clear();
        isChanged = true;
    }

    protected override void OnLateStep()
    {
        if (isChanged || shownAt.Size != scrollRect.Rect.Size)
            Arrange();
        else if (shownAt.Offset != scrollRect.Offset)
            ShowFaces();
    }

    /// <summary>Updates the position of every cell.</summary>
    public void Arrange()
    {
        isChanged = false;
        if (cells.Count == 0)
            returnsTo ??= scrollRect.Offset;
        FindFronts();
        var lines = Lines;
        var crossAxisSize = scrollRect.Rect.Size[1 - Axis];
        var margin = (crossAxisSize - lines * (cellSize[1 - Axis] + gap) + gap) / 2;
        foreach (var cell in cells)
        {
            cell.ShowPile();
            if (!IsHere(cell))
                continue;
            var scrollAxisPosition = padding + cell.Place / lines * Pitch + cellSize[Axis] / 2;
            var crossAxisPosition = margin + cell.Place % lines * (cellSize[1 - Axis] + gap) + cellSize[1 - Axis] / 2;
            var before = cell.Rect.AnchoredPosition;
            cell.Rect.Placement = new(new(0, 1), new(0, 1), new(0.5f), Axis == 0 ? new(scrollAxisPosition, -crossAxisPosition) : new(crossAxisPosition, -scrollAxisPosition), cellSize);
            cell.FitFace();
            cell.Settle(before - cell.Rect.AnchoredPosition);
        }
        var length = 2 * padding + (fronts.Count + lines - 1) / lines * Pitch - gap;
        scrollRect.Content.SizeDelta = Axis == 0 ? new(length, scrollRect.Content.SizeDelta.Y) : new(scrollRect.Content.SizeDelta.X, length);
        if (cells.Count > 0 && returnsTo is { } place)
            (scrollRect.Offset, returnsTo) = (place, null);
        ShowFaces();
    }

    /// <summary>Assigns a position to each cell. Only the front one of identical cells keeps its card.</summary>
    void FindFronts()
    {
        fronts.Clear();
        piles.Clear();
        foreach (var cell in cells)
        {
            (cell.Place, cell.Pile) = (fronts.Count, 1);
            if (!hasPiles || piles.TryAdd(cell.Kin, cell.Place))
            {
                fronts.Add(cell);
                continue;
            }
            cell.Place = piles[cell.Kin];
            var front = fronts[cell.Place];
            if (!IsHere(cell))
                continue;
            if (!IsHere(front))
            {
                // the next cell takes the front while the first one is away
                fronts[cell.Place] = cell;
                continue;
            }
            front.Pile++;
            cell.ShowFace(false);
            worn.Remove(cell);
        }
    }

    void ShowFaces()
    {
        shownAt = (scrollRect.Offset, scrollRect.Rect.Size);
        var lines = Lines;
        var start = shownAt.Offset[Axis] - padding;
        // include one more line on each side than is visible
        var first = Math.Max(0, (int)MathF.Floor(start / Pitch) - 1) * lines;
        var end = Math.Min(fronts.Count, ((int)MathF.Ceiling((start + shownAt.Size[Axis]) / Pitch) + 1) * lines);
        for (var index = worn.Count - 1; index >= 0; index--)
            if (!IsHere(worn[index]))
                worn.RemoveAt(index);
        for (var index = first; index < end; index++)
            if (fronts[index].itemUI is null && IsHere(fronts[index]))
                GiveFace(fronts[index]);
    }

    /// <summary>Returns whether the cell lies in the list. A cell that is being dragged doesn't.</summary>
    public bool IsHere(ItemCell cell) => !cell.IsDestroyed && cell.Object.Parent == Content;

    void GiveFace(ItemCell cell)
    {
        if (worn.Count >= MostFaces)
            TakeFarthest(cell.Place);
        cell.ShowFace(true);
        worn.Add(cell);
    }

    /// <summary>Removes the card of the cell that is farthest from a position.</summary>
    void TakeFarthest(int from)
    {
        var farthest = worn[0];
        foreach (var cell in worn)
            if (Math.Abs(cell.Place - from) > Math.Abs(farthest.Place - from))
                farthest = cell;
        farthest.ShowFace(false);
        worn.Remove(farthest);
    }

    /// <summary>Scrolls to the start of the list.</summary>
    public void ResetScroll() => (scrollRect.Offset, returnsTo) = (Vector2.Zero, null);

    /// <summary>The scroll position, or the one that will be restored when the list has cells.</summary>
    public Vector2 ScrolledTo => returnsTo ?? scrollRect.Offset;

    /// <summary>Sets the scroll position that is used as soon as the list has cells.</summary>
    public void StartAt(Vector2 offset) => returnsTo = offset;
}
