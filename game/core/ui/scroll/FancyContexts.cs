namespace Vantor.UI;

/// <summary>Empty class for lists whose cells share no data.</summary>
public sealed class NullContext;

/// <summary>Data that the cells of a list share.</summary>
public class ScrollListSharedData
{
    public ScrollDirection ScrollDirection { get; set; }

    /// <summary>Returns the length of the area in which cells exist, and the length of the margin at each end where cells are only kept ready.</summary>
    public Func<(float ScrollSize, float ReuseMargin)> CalculateScrollSize { get; set; } = static () => default;
}

/// <summary>Data that the cells of a grid share.</summary>
public class FancyGridViewContext : ScrollListSharedData
{
    /// <summary>The <see cref="PooledTemplate{T}"/> from which single cells are created.</summary>
    public object CellTemplate { get; set; } = null!;

    /// <summary>Returns the number of cells in each row of the grid or, if it scrolls sideways, in each column.</summary>
    public Func<int> GetGroupCount { get; set; } = static () => 1;

    /// <summary>Returns the space between neighbouring cells of the same row or, if the grid scrolls sideways, of the same column.</summary>
    public Func<float> GetStartAxisSpacing { get; set; } = static () => 0;

    /// <summary>Returns the size of a cell across the scrolling direction.</summary>
    public Func<float> GetCellSize { get; set; } = static () => 0;
}

/// <summary>Data that is shared by all cells of a list in which one item can be selected.</summary>
public class FancyRectContext : ScrollListSharedData
{
    public int SelectedIndex { get; set; } = -1;
}

/// <summary>Data that is shared by all cells of a grid in which one item can be selected.</summary>
public class FancyGridContext : FancyGridViewContext
{
    public int SelectedIndex { get; set; } = -1;
}
