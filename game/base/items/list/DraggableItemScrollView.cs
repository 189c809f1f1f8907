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

    /// <summary>Equal finds lie over each other like a hand of cards, and the front one says how many they are.</summary>
    public bool hasPiles;

    /// <summary>The cells of the list in their order; also one that is being dragged, whose place stays free.</summary>
    public IReadOnlyList<ItemCell> myItems => cells;

    readonly List<ItemCell> cells = [];

    /// <summary>Those that have a place of their own: all but what lies below others.</summary>
    readonly List<ItemCell> fronts = [];
    readonly Dictionary<ItemCell.Likeness, int> piles = [];
    readonly List<ItemCell> worn = [];
    bool isChanged;
    (Vector2 Offset, Vector2 Size) shownAt;

    /// <summary>Where it will stand as soon as it has cells again.</summary>
    Vector2? returnsTo;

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
        // a pile has another front while one of it is away
        isChanged |= hasPiles;
    }

    float StartOf(ItemCell cell) => padding + cell.Place / Lines * Pitch;

    /// <summary>Whether the whole cell can be seen.</summary>
    public bool IsInView(ItemCell cell) => StartOf(cell) - scrollRect.Offset[Axis] is >= 0 and var start && start + cellSize[Axis] <= scrollRect.Rect.Size[Axis];

    /// <summary>Brings a cell into the middle.</summary>
    public void Reveal(ItemCell cell)
    {
        var offset = scrollRect.Offset;
        offset[Axis] = MathF.Max(0, StartOf(cell) + (cellSize[Axis] - scrollRect.Rect.Size[Axis]) / 2);
        scrollRect.Offset = offset;
    }

    /// <summary>Takes a cell into the list, at the place that it had there before.</summary>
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

    /// <summary>Lets go of all cells; they belong to the caller.</summary>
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

    /// <summary>Puts every cell in its place.</summary>
    public void Arrange()
    {
        isChanged = false;
        if (cells.Count == 0)
            returnsTo ??= scrollRect.Offset;
        FindFronts();
        var lines = Lines;
        var across = scrollRect.Rect.Size[1 - Axis];
        var margin = (across - lines * (cellSize[1 - Axis] + gap) + gap) / 2;
        foreach (var cell in cells)
        {
            cell.ShowPile();
            if (!IsHere(cell))
                continue;
            var along = padding + cell.Place / lines * Pitch + cellSize[Axis] / 2;
            var aside = margin + cell.Place % lines * (cellSize[1 - Axis] + gap) + cellSize[1 - Axis] / 2;
            var before = cell.Rect.AnchoredPosition;
            cell.Rect.Placement = new(new(0, 1), new(0, 1), new(0.5f), Axis == 0 ? new(along, -aside) : new(aside, -along), cellSize);
            cell.FitFace();
            cell.Settle(before - cell.Rect.AnchoredPosition);
        }
        var length = 2 * padding + (fronts.Count + lines - 1) / lines * Pitch - gap;
        scrollRect.Content.SizeDelta = Axis == 0 ? new(length, scrollRect.Content.SizeDelta.Y) : new(scrollRect.Content.SizeDelta.X, length);
        if (cells.Count > 0 && returnsTo is { } place)
            (scrollRect.Offset, returnsTo) = (place, null);
        ShowFaces();
    }

    /// <summary>Gives each cell its place. The first of equal ones lies in front; the others below it need no face.</summary>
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
                // the next one comes to the front while the first is away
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
        // a line more than is seen, on either side
        var first = Math.Max(0, (int)MathF.Floor(start / Pitch) - 1) * lines;
        var end = Math.Min(fronts.Count, ((int)MathF.Ceiling((start + shownAt.Size[Axis]) / Pitch) + 1) * lines);
        for (var index = worn.Count - 1; index >= 0; index--)
            if (!IsHere(worn[index]))
                worn.RemoveAt(index);
        for (var index = first; index < end; index++)
            if (fronts[index].itemUI is null && IsHere(fronts[index]))
                GiveFace(fronts[index]);
    }

    /// <summary>Whether a cell stands in the list; one that is being dragged has taken its face along.</summary>
    public bool IsHere(ItemCell cell) => !cell.IsDestroyed && cell.Object.Parent == Content;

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
    public void ResetScroll() => (scrollRect.Offset, returnsTo) = (Vector2.Zero, null);

    /// <summary>How far it is scrolled, or will be.</summary>
    public Vector2 ScrolledTo => returnsTo ?? scrollRect.Offset;

    /// <summary>Begins there once it has cells.</summary>
    public void StartAt(Vector2 offset) => returnsTo = offset;
}
