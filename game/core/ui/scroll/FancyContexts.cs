namespace Vantor.UI;

/// <summary>For cells that share nothing.</summary>
public sealed class NullContext;

/// <summary>What the cells of one list share.</summary>
public class FancyScrollRectContext
{
    public ScrollDirection ScrollDirection { get; set; }

    /// <summary>The length over which cells are spread, and how much of it lies beyond each end of the view.</summary>
    public Func<(float ScrollSize, float ReuseMargin)> CalculateScrollSize { get; set; } = static () => default;
}

/// <summary>What the cells of one grid share.</summary>
public class FancyGridViewContext : FancyScrollRectContext
{
    /// <summary>The <see cref="Template{T}"/> of a single cell.</summary>
    public object CellTemplate { get; set; } = null!;

    /// <summary>Cells in a group.</summary>
    public Func<int> GetGroupCount { get; set; } = static () => 1;

    public Func<float> GetStartAxisSpacing { get; set; } = static () => 0;

    /// <summary>A cell's length along its group.</summary>
    public Func<float> GetCellSize { get; set; } = static () => 0;
}

/// <summary>A list in which one item can be selected.</summary>
public class FancyRectContext : FancyScrollRectContext
{
    public int SelectedIndex { get; set; } = -1;
}

/// <summary>A grid in which one item can be selected.</summary>
public class FancyGridContext : FancyGridViewContext
{
    public int SelectedIndex { get; set; } = -1;
}
