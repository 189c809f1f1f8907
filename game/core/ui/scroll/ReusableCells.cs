namespace Vantor.UI;

/// <summary>A reusable cell of a long list. It shows one item at a time.</summary>
public abstract class ReusableCell<TItemData, TContext> : Component where TContext : class, new()
{
    /// <summary>Index of the item that the cell shows, -1 for none.</summary>
    public int Index { get; set; } = -1;

    public virtual bool IsVisible => Object.IsActiveSelf;

    protected TContext Context { get; private set; } = null!;

    public virtual void SetContext(TContext sharedData) => Context = sharedData;

    public virtual void Initialize() { }

    public virtual void SetVisible(bool visible) => Object.SetActive(visible);

    public abstract void UpdateContent(TItemData itemData);

    /// <param name="position">The cell's position in the area in which cells exist, from 0 (start) to 1 (end).</param>
    public abstract void UpdatePosition(float position);
}

/// <summary>A cell that calculates its own position in a list.</summary>
public abstract class FancyScrollRectCell<TItemData, TContext> : ReusableCell<TItemData, TContext> where TContext : ScrollListSharedData, new()
{
    public override void UpdatePosition(float position)
    {
        var (areaLength, margin) = Context.CalculateScrollSize();
        var fractionOfArea = Math.Clamp(position, 0, 1);

        // positive before the middle, negative after it
        var distanceFromMiddle = (0.5f - fractionOfArea) * areaLength;
        UpdatePosition(normalizedPosition: ToFractionOfView(fractionOfArea, areaLength, margin), localPosition: distanceFromMiddle);
    }

    /// <summary>Converts a fraction of the area in which cells exist to one of the view, which is shorter by the margin at both ends.</summary>
    static float ToFractionOfView(float fractionOfArea, float areaLength, float margin)
    {
        var viewLength = areaLength - 2 * margin;
        var distanceFromViewStart = fractionOfArea * areaLength - margin;
        return viewLength == 0 ? 0 : distanceFromViewStart / viewLength;
    }

    /// <param name="normalizedPosition">The cell's position: 0 if it lies directly before the start of the view, 1 if directly after its end.</param>
    /// <param name="localPosition">The cell's distance from the middle of the view, positive towards the start of the view.</param>
    protected virtual void UpdatePosition(float normalizedPosition, float localPosition) =>
        Object.LocalPosition = Context.ScrollDirection == ScrollDirection.Horizontal
            ? new Vector3(-localPosition, 0, 0)
            : new Vector3(0, localPosition, 0);
}

/// <summary>A cell that calculates its own position in a grid.</summary>
public abstract class FancyGridViewCell<TItemData, TContext> : FancyScrollRectCell<TItemData, TContext> where TContext : FancyGridViewContext, new()
{
    protected override void UpdatePosition(float normalizedPosition, float localPosition)
    {
        // a group is a row, or a column if the grid scrolls sideways
        var cellsInGroup = Context.GetGroupCount();
        var indexInGroup = Index % cellsInGroup;
        var middleIndex = (cellsInGroup - 1) * 0.5f;
        var cellDistance = Context.GetCellSize() + Context.GetStartAxisSpacing();
        var offsetInGroup = cellDistance * (indexInGroup - middleIndex);

        // rows are filled from left to right, columns from top to bottom
        Object.LocalPosition = Context.ScrollDirection == ScrollDirection.Horizontal
            ? new Vector3(-localPosition, -offsetInGroup, 0)
            : new Vector3(offsetInGroup, localPosition, 0);
    }
}
