namespace Engine;

/// <summary>A layout that places children in rows of equally large cells.</summary>
public sealed class GridLayout : Layout
{
    Vector2 cellSize = new(100);
    Vector2 gap;
    int columns;

    public Vector2 CellSize { get => cellSize; set => Set(ref cellSize, value); }

    /// <summary>The distance between columns, and the distance between rows.</summary>
    public Vector2 Gap { get => gap; set => Set(ref gap, value); }

    /// <summary>The number of cells in a row; 0 for as many as fit.</summary>
    public int Columns { get => columns; set => Set(ref columns, value); }

    int Across => columns > 0 ? columns : Math.Max(1, (int)((Rect.Width - Padding.GetTotal(0) + gap.X + 0.01f) / (cellSize.X + gap.X)));

    internal override void Sum(int axis)
    {
        var across = axis == 0 && columns == 0 ? Math.Max(1, Items.Count) : Across;
        var cells = axis == 0 ? Math.Min(across, Items.Count) : (Items.Count + across - 1) / across;
        var size = Padding.GetTotal(axis) + cells * cellSize[axis] + Math.Max(0, cells - 1) * gap[axis];
        Wanted[axis] = new LayoutSize(axis == 0 && columns == 0 ? Padding.GetTotal(0) + cellSize.X : size, size);
    }

    internal override void Arrange(int axis)
    {
        var across = Across;
        var cells = axis == 0 ? Math.Min(across, Items.Count) : (Items.Count + across - 1) / across;
        var used = cells * cellSize[axis] + Math.Max(0, cells - 1) * gap[axis];
        var spare = MathF.Max(0, Rect.Size[axis] - Padding.GetTotal(axis) - used);
        var from = Padding.GetStart(axis) + spare * (axis == 0 ? Alignment.X : 1 - Alignment.Y);
        for (var index = 0; index < Items.Count; index++)
            Place(Items[index], axis, from + (axis == 0 ? index % across : index / across) * (cellSize[axis] + gap[axis]), cellSize[axis]);
    }
}
