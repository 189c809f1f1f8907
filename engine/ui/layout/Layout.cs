namespace Engine;

/// <summary>Base class for layouts, which place the children of their object. A disabled layout leaves them where they are.</summary>
public abstract class Layout : Component, ILayoutItem
{
    Insets padding;
    float spacing;
    Vector2 alignment = new(0, 1);

    /// <summary>The free space between the edges of the layout and its children.</summary>
    public Insets Padding { get => padding; set => SetAndUpdateLayouts(ref padding, value); }

    public float Spacing { get => spacing; set => SetAndUpdateLayouts(ref spacing, value); }

    /// <summary>Where the children are if there is more space than they need; (0, 1) is the upper left corner.</summary>
    public Vector2 Alignment { get => alignment; set => SetAndUpdateLayouts(ref alignment, value); }

    /// <summary>The size that the children need on each axis, with the padding, as last calculated. The index is a <see cref="LayoutAxis"/>.</summary>
    protected LayoutSize[] NeededSizes { get; } = new LayoutSize[2];

    /// <summary>The rectangles of the children that this layout places. Hidden ones and those that ignore layouts are left out.</summary>
    protected List<AnchoredRect> Items { get; } = [];

    /// <summary>Sets a field on which the layouts depend, so that they are calculated again.</summary>
    protected void SetAndUpdateLayouts<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;

        field = value;
        if (Object is not null) // a new component has no object yet
            World.Ui.ReportLayoutChange();
    }

    LayoutSize ILayoutItem.Measure(int axis) => NeededSizes[axis];

    /// <summary>Updates <see cref="Items"/>.</summary>
    internal void CollectChildren()
    {
        Items.Clear();
        foreach (var child in Object.ChildList)
        {
            if (!child.IsActiveSelf || child.Rect is null)
                continue;

            var ignoresLayout = child.Get<LayoutElement>() is { IgnoresLayout: true };
            if (!ignoresLayout && TakesSpace(child))
                Items.Add(child.Rect);
        }
    }

    /// <summary>Returns false for a child that the layout skips, as if it weren't there.</summary>
    private protected virtual bool TakesSpace(SceneObject child) => true;

    /// <summary>Calculates the size that the children need on an axis.</summary>
    internal abstract void MeasureChildren(int axis);

    /// <summary>Sets the sizes and positions of the children on an axis.</summary>
    internal abstract void ArrangeChildren(int axis);

    /// <summary>Returns where the children are on an axis if there is more space than they need, from 0 (left or top) to 1 (right or bottom).</summary>
    protected float GetAlignment(int axis) => axis == LayoutAxis.Horizontal ? Alignment.X : 1 - Alignment.Y;

    /// <summary>Sets the size and the position of a child on one axis, and leaves the other axis as it is.</summary>
    /// <param name="start">The distance from the left edge of the layout to that of the child, or from the upper edge to the upper edge.</param>
    protected static void PlaceItem(AnchoredRect item, int axis, float start, float size)
    {
        float anchor, pivotPosition;
        if (axis == LayoutAxis.Horizontal)
        {
            // measured from the left edge
            anchor = 0;
            pivotPosition = start + size * item.Pivot.X;
        }
        else
        {
            // measured from the upper edge; positions below it are negative, because y points up
            anchor = 1;
            pivotPosition = -start - size * (1 - item.Pivot.Y);
        }

        item.AnchorMin = item.AnchorMin.WithElement(axis, anchor);
        item.AnchorMax = item.AnchorMax.WithElement(axis, anchor);
        item.SizeDelta = item.SizeDelta.WithElement(axis, size);
        item.AnchoredPosition = item.AnchoredPosition.WithElement(axis, pivotPosition);
    }

    protected internal override void OnEnabled() => World.Ui.ReportLayoutChange();

    protected internal override void OnDisabled() => World.Ui.ReportLayoutChange();
}

/// <summary>Distances from the four edges of a rectangle.</summary>
public readonly record struct Insets(float Left, float Top, float Right, float Bottom)
{
    public Insets(float allSides) : this(allSides, allSides, allSides, allSides) { }

    public Insets(float horizontal, float vertical) : this(horizontal, vertical, horizontal, vertical) { }

    public float GetLeftOrTopInset(int axis) => axis == LayoutAxis.Horizontal ? Left : Top;

    /// <summary>Returns the sum of the distances on both sides of an axis.</summary>
    public float GetTotalInset(int axis) => axis == LayoutAxis.Horizontal ? Left + Right : Top + Bottom;
}
