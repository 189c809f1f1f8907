namespace Engine;

/// <summary>A layout that places children in rows of equally large cells.</summary>
public sealed class GridLayout : Layout
{
    Vector2 cellSize = new(100);
    Vector2 cellGap;
    int columnCount;

    public Vector2 CellSize { get => cellSize; set => SetAndUpdateLayouts(ref cellSize, value); }

    /// <summary>The distance between columns, and the distance between rows.</summary>
    public Vector2 CellGap { get => cellGap; set => SetAndUpdateLayouts(ref cellGap, value); }

    /// <summary>The number of cells in a row; 0 for as many as fit.</summary>
    public int ColumnCount { get => columnCount; set => SetAndUpdateLayouts(ref columnCount, value); }

    int CellsPerRow =>
        columnCount > 0 ? columnCount : Math.Max(1, (int)((Rect.Width - Padding.GetTotalInset(0) + cellGap.X + 0.01f) / (cellSize.X + cellGap.X)));

    internal override void MeasureChildren(int axis)
    {
        var across = axis == 0 && columnCount == 0 ? Math.Max(1, Items.Count) : CellsPerRow;
        var cells = axis == 0 ? Math.Min(across, Items.Count) : (Items.Count + across - 1) / across;
        var size = Padding.GetTotalInset(axis) + cells * cellSize[axis] + Math.Max(0, cells - 1) * cellGap[axis];
        NeededSizes[axis] = new LayoutSize(axis == 0 && columnCount == 0 ? Padding.GetTotalInset(0) + cellSize.X : size, size);
    }

    internal override void ArrangeChildren(int axis)
    {
        var across = CellsPerRow;
        var cells = axis == 0 ? Math.Min(across, Items.Count) : (Items.Count + across - 1) / across;
        var used = cells * cellSize[axis] + Math.Max(0, cells - 1) * cellGap[axis];
        var spare = MathF.Max(0, Rect.Size[axis] - Padding.GetTotalInset(axis) - used);
        var from = Padding.GetLeftOrTopInset(axis) + spare * (axis == 0 ? Alignment.X : 1 - Alignment.Y);
        for (var index = 0; index < Items.Count; index++)
            PlaceItem(Items[index], axis, from + (axis == 0 ? index % across : index / across) * (cellSize[axis] + cellGap[axis]), cellSize[axis]);
    }
}
