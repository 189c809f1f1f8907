namespace Vantor.UI;

/// <summary>Places the cells of a list of any length side by side, and gives faces to those in view.</summary>
public class DraggableItemScrollView : Component
{
    /// <summary>So many cells keep their face when they leave the view, so that scrolling back costs nothing.</summary>
    const int MostFaces = 90;

    public ScrollView scrollRect = null!;
    public Vector2 cellSize = new(118, 154);
    public float gap = 10;
    public float padding = 10;

    /// <summary>The cells of the list in their order; also one that is being dragged, whose place stays free.</summary>
    public IReadOnlyList<ItemCell> myItems => cells;

    readonly List<ItemCell> cells = [];
    readonly List<ItemCell> worn = [];
    bool isChanged;
    (Vector2 Offset, Vector2 Size) shownAt;

    // the ways in which it scrolls while it is not locked
    bool originalHorizontal, originalVertical;

    /// <summary>It stands still, whatever happens to it.</summary>
    public bool isLocked { get; private set; }

    SceneObject Content => scrollRect.Content.Object;

    /// <summary>The axis along which it scrolls.</summary>
    int Axis => originalHorizontal ? 0 : 1;

    /// <summary>How many cells stand beside each other across that axis.</summary>
    int Lines => Math.Max(1, (int)((scrollRect.Rect.Size[1 - Axis] - 2 * padding + gap + 0.5f) / (cellSize[1 - Axis] + gap)));

    float Pitch => cellSize[Axis] + gap;

    protected override void OnCreated() => (originalHorizontal, originalVertical) = (scrollRect.Horizontal, scrollRect.Vertical);

    /// <summary>Holds the list where it is, while one of its cells is dragged.</summary>
    public void SetLockStatus(bool locked)
    {
        isLocked = locked;
        scrollRect.Horizontal = originalHorizontal && !locked;
        scrollRect.Vertical = originalVertical && !locked;
    }

    /// <summary>Takes a cell into the list, at a place or at its end.</summary>
    public void AddItem(ItemCell cell, int index = int.MaxValue)
    {
        if (!cells.Contains(cell))
            cells.Insert(Math.Min(index, cells.Count), cell);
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
        isChanged = true;
    }

    /// <summary>Lets go of all cells; they belong to the caller.</summary>
    public void ClearListItem()
    {
        cells.Clear();
        worn.Clear();
        isChanged = true;
    }

    public int IndexOf(ItemCell cell) => cells.IndexOf(cell);

    protected override void OnLateStep()
    {
        if (isChanged || shownAt.Size != scrollRect.Rect.Size)
            Arrange();
        else if (shownAt.Offset != scrollRect.Offset)
            ShowFaces();
    }

    /// <summary>Puts every cell in its place.</summary>
    public void Arrange()
    {
        isChanged = false;
        var lines = Lines;
        var across = scrollRect.Rect.Size[1 - Axis];
        var margin = (across - lines * (cellSize[1 - Axis] + gap) + gap) / 2;
        for (var index = 0; index < cells.Count; index++)
        {
            cells[index].Place = index;
            if (!IsHere(cells[index]))
                continue;
            var along = padding + index / lines * Pitch + cellSize[Axis] / 2;
            var aside = margin + index % lines * (cellSize[1 - Axis] + gap) + cellSize[1 - Axis] / 2;
            cells[index].Rect.Placement = new(new(0, 1), new(0, 1), new(0.5f), Axis == 0 ? new(along, -aside) : new(aside, -along), cellSize);
            cells[index].FitFace();
        }
        var length = 2 * padding + (cells.Count + lines - 1) / lines * Pitch - gap;
        scrollRect.Content.SizeDelta = Axis == 0 ? new(length, scrollRect.Content.SizeDelta.Y) : new(scrollRect.Content.SizeDelta.X, length);
        ShowFaces();
    }

    void ShowFaces()
    {
        shownAt = (scrollRect.Offset, scrollRect.Rect.Size);
        var lines = Lines;
        var start = shownAt.Offset[Axis] - padding;
        // a line more than is seen, on either side
        var first = Math.Max(0, (int)MathF.Floor(start / Pitch) - 1) * lines;
        var end = Math.Min(cells.Count, ((int)MathF.Ceiling((start + shownAt.Size[Axis]) / Pitch) + 1) * lines);
        for (var index = worn.Count - 1; index >= 0; index--)
            if (!IsHere(worn[index]))
                worn.RemoveAt(index);
        for (var index = first; index < end; index++)
            if (cells[index].itemUI is null && IsHere(cells[index]))
                GiveFace(cells[index]);
    }

    /// <summary>Whether a cell stands in the list; one that is being dragged has taken its face along.</summary>
    bool IsHere(ItemCell cell) => !cell.IsDestroyed && cell.Object.Parent == Content;

    void GiveFace(ItemCell cell)
    {
        if (worn.Count >= MostFaces)
            TakeFarthest(cell.Place);
        cell.ShowFace(true);
        worn.Add(cell);
    }

    /// <summary>Takes the face of the cell that is farthest away.</summary>
    void TakeFarthest(int from)
    {
        var farthest = worn[0];
        foreach (var cell in worn)
            if (Math.Abs(cell.Place - from) > Math.Abs(farthest.Place - from))
                farthest = cell;
        farthest.ShowFace(false);
        worn.Remove(farthest);
    }

    /// <summary>Shows the beginning of the list.</summary>
    public void ResetScroll() => scrollRect.Offset = Vector2.Zero;
}
