namespace Engine;

/// <summary>Base class for layouts, which place the children of their object. A disabled layout leaves them where they are.</summary>
public abstract class Layout : Component, ILayoutItem
{
    readonly List<AnchoredRect> items = [];
    Insets padding;
    float spacing;
    Vector2 alignment = new(0, 1);

    /// <summary>The free space between the edges of the layout and its children.</summary>
    public Insets Padding { get => padding; set => SetAndUpdateLayouts(ref padding, value); }

    public float Spacing { get => spacing; set => SetAndUpdateLayouts(ref spacing, value); }

    /// <summary>Where the children are if there is more space than they need; (0, 1) is the upper left corner.</summary>
    public Vector2 Alignment { get => alignment; set => SetAndUpdateLayouts(ref alignment, value); }

    /// <summary>The size that the children need on each axis, with the padding, as last calculated.</summary>
    protected LayoutSize[] NeededSizes { get; } = new LayoutSize[2];

    protected List<AnchoredRect> Items => items;

    protected void SetAndUpdateLayouts<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;

        field = value;
        if (Object is not null)
            World.Ui.ReportLayoutChange();
    }

    LayoutSize ILayoutItem.Measure(int axis) => NeededSizes[axis];

    internal void CollectChildren()
    {
        items.Clear();
        foreach (var child in Object.ChildList)
            if (child.IsActiveSelf && child.Rect is { } rect && child.Get<LayoutElement>() is not { IgnoresLayout: true } && TakesSpace(child))
                items.Add(rect);
    }

    private protected virtual bool TakesSpace(SceneObject child) => true;

    /// <summary>Calculates the size that the children need on an axis (0 for x, 1 for y).</summary>
    internal abstract void MeasureChildren(int axis);

    /// <summary>Sets the sizes and positions of the children on an axis (0 for x, 1 for y).</summary>
    internal abstract void ArrangeChildren(int axis);

    protected static void PlaceItem(AnchoredRect item, int axis, float start, float size)
    {
        // positions count from the upper left corner of the layout
        var anchor = item.AnchorMin;
        anchor[axis] = axis;
        var high = item.AnchorMax;
        high[axis] = axis;
        var sizeDelta = item.SizeDelta;
        sizeDelta[axis] = size;
        var position = item.AnchoredPosition;
        position[axis] = axis == 0 ? start + size * item.Pivot.X : -start - size * (1 - item.Pivot.Y);
        item.AnchorMin = anchor;
        item.AnchorMax = high;
        item.SizeDelta = sizeDelta;
        item.AnchoredPosition = position;
    }

    protected internal override void OnEnabled() => World.Ui.ReportLayoutChange();

    protected internal override void OnDisabled() => World.Ui.ReportLayoutChange();
}

/// <summary>Distances from the four edges of a rectangle.</summary>
public readonly record struct Insets(float Left, float Top, float Right, float Bottom)
{
    public Insets(float allSides) : this(allSides, allSides, allSides, allSides) { }

    public Insets(float horizontal, float vertical) : this(horizontal, vertical, horizontal, vertical) { }

    public float GetLeftOrTopInset(int axisIndex) => axisIndex == 0 ? Left : Top;

    public float GetTotalInset(int axisIndex) => axisIndex == 0 ? Left + Right : Top + Bottom;
}
