namespace Engine;

/// <summary>A layout that places children in rows of equally large cells.</summary>
public sealed class GridLayout : Layout
{
    // a column also fits if only a rounding error makes the grid too narrow for it, in units
    const float RoundingTolerance = 0.01f;

    Vector2 cellSize = new(100);
    Vector2 cellGap;
    int columnCount;

    public Vector2 CellSize { get => cellSize; set => SetAndUpdateLayouts(ref cellSize, value); }

    /// <summary>The distance between columns, and the distance between rows.</summary>
    public Vector2 CellGap { get => cellGap; set => SetAndUpdateLayouts(ref cellGap, value); }

    /// <summary>The number of cells in a row; 0 for as many as fit.</summary>
    public int ColumnCount { get => columnCount; set => SetAndUpdateLayouts(ref columnCount, value); }

    /// <summary>Returns how many cells a full row has.</summary>
    int GetCellsPerRow()
    {
        if (columnCount > 0)
            return columnCount;

        // each cell is counted with the gap after it, and the gap after the last cell may be outside the grid
        var widthWithLastGap = Rect.Width - Padding.GetTotalInset(LayoutAxis.Horizontal) + cellGap.X;
        var fittingCells = (int)((widthWithLastGap + RoundingTolerance) / (cellSize.X + cellGap.X));
        return Math.Max(1, fittingCells);
    }

    /// <summary>Returns how many cells are side by side on the horizontal axis, or one above the other on the vertical axis.</summary>
    int CountCells(int axis, int cellsPerRow)
    {
        if (axis == LayoutAxis.Horizontal)
            return Math.Min(cellsPerRow, Items.Count);

        // rounded up, because the last row may not be full
        return (Items.Count + cellsPerRow - 1) / cellsPerRow;
    }

    internal override void MeasureChildren(int axis)
    {
        var hasFlexibleWidth = axis == LayoutAxis.Horizontal && columnCount == 0;
        if (hasFlexibleWidth)
        {
            // the grid prefers a single row, but can shrink to a single column
            NeededSizes[axis] = new LayoutSize(Minimum: GetSizeOfCells(axis, cellCount: 1), Preferred: GetSizeOfCells(axis, Items.Count));
            return;
        }

        var size = GetSizeOfCells(axis, CountCells(axis, GetCellsPerRow()));
        NeededSizes[axis] = new LayoutSize(size, size);
    }

    /// <summary>Returns the space that a number of cells takes up on an axis, with the gaps between them and the padding.</summary>
    float GetSizeOfCells(int axis, int cellCount)
    {
        var gapCount = Math.Max(0, cellCount - 1);
        return Padding.GetTotalInset(axis) + cellCount * cellSize[axis] + gapCount * cellGap[axis];
    }

    internal override void ArrangeChildren(int axis)
    {
        var cellsPerRow = GetCellsPerRow();
        var cellCount = CountCells(axis, cellsPerRow);
        var gapCount = Math.Max(0, cellCount - 1);
        var usedSpace = cellCount * cellSize[axis] + gapCount * cellGap[axis];
        var unusedSpace = MathF.Max(0, Rect.Size[axis] - Padding.GetTotalInset(axis) - usedSpace);
        var start = Padding.GetLeftOrTopInset(axis) + unusedSpace * GetAlignment(axis);

        for (var index = 0; index < Items.Count; index++)
        {
            var columnOrRow = axis == LayoutAxis.Horizontal ? index % cellsPerRow : index / cellsPerRow;
            var cellStart = start + columnOrRow * (cellSize[axis] + cellGap[axis]);
            PlaceItem(Items[index], axis, cellStart, cellSize[axis]);
        }
    }
}
