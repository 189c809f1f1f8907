namespace Engine;

/// <summary>Base class for layouts that place children one after another.</summary>
/// <param name="mainAxis">The axis on which the children follow one another. On the other one, the cross axis, all children share the same space.</param>
public abstract class LinearLayout(int mainAxis) : Layout
{
    bool stretchesOnCrossAxis = true;
    bool stretchesOnMainAxis;

    /// <summary>True if every child gets the full height of the row, or the full width of the column.</summary>
    public bool StretchesChildrenOnCrossAxis { get => stretchesOnCrossAxis; set => SetAndUpdateLayouts(ref stretchesOnCrossAxis, value); }

    /// <summary>True if the space that is left over is divided among all children, even if they aren't flexible.</summary>
    public bool StretchesChildrenOnMainAxis { get => stretchesOnMainAxis; set => SetAndUpdateLayouts(ref stretchesOnMainAxis, value); }

    internal override void MeasureChildren(int axis)
    {
        var childrenSize = axis == mainAxis ? GetTotalSizeOfChildren() : GetLargestSizeOfChildren(axis);
        var emptySpace = Padding.GetTotalInset(axis);
        if (axis == mainAxis)
            emptySpace += Spacing * Math.Max(0, Items.Count - 1);
        NeededSizes[axis] = new LayoutSize(childrenSize.Minimum + emptySpace, childrenSize.Preferred + emptySpace, childrenSize.Flexible);
    }

    LayoutSize GetTotalSizeOfChildren()
    {
        var total = new LayoutSize();
        foreach (var item in Items)
        {
            var size = LayoutUpdater.MeasureObject(item.Object, mainAxis);
            total = new LayoutSize(total.Minimum + size.Minimum, total.Preferred + size.Preferred, total.Flexible + size.Flexible);
        }

        return total;
    }

    LayoutSize GetLargestSizeOfChildren(int axis)
    {
        var largest = new LayoutSize();
        foreach (var item in Items)
            largest = LayoutSize.Max(largest, LayoutUpdater.MeasureObject(item.Object, axis));
        return largest;
    }

    internal override void ArrangeChildren(int axis)
    {
        var availableSpace = Rect.Size[axis] - Padding.GetTotalInset(axis);
        if (axis == mainAxis)
            ArrangeOnMainAxis(availableSpace);
        else
            ArrangeOnCrossAxis(axis, availableSpace);
    }

    /// <summary>Places the children one after another.</summary>
    void ArrangeOnMainAxis(float availableSpace)
    {
        var preferredSpace = NeededSizes[mainAxis].Preferred - Padding.GetTotalInset(mainAxis);
        var spareSpace = availableSpace - preferredSpace;
        if (spareSpace < 0)
            PlaceShrunkChildren(missingSpace: -spareSpace);
        else
            PlaceGrownChildren(spareSpace);
    }

    /// <summary>Places the children if there is less space than they prefer. All of them shrink, but not below their minimum.</summary>
    void PlaceShrunkChildren(float missingSpace)
    {
        var needed = NeededSizes[mainAxis];
        var canShrink = needed.Preferred > needed.Minimum;

        // from 0 (each child has its preferred size) to 1 (its minimum)
        var shrinkFraction = canShrink ? MathF.Min(1, missingSpace / (needed.Preferred - needed.Minimum)) : 0;

        var start = Padding.GetLeftOrTopInset(mainAxis);
        foreach (var item in Items)
        {
            var size = LayoutUpdater.MeasureObject(item.Object, mainAxis);
            var itemLength = size.Preferred - shrinkFraction * (size.Preferred - size.Minimum);
            PlaceItem(item, mainAxis, start, itemLength);
            start += itemLength + Spacing;
        }
    }

    /// <summary>Places the children if there is enough space. Flexible children share the space that is left over. If there are none, all children are
    /// aligned.</summary>
    void PlaceGrownChildren(float spareSpace)
    {
        var totalFlexibility = NeededSizes[mainAxis].Flexible + (stretchesOnMainAxis ? Items.Count : 0);
        var hasFlexibleChildren = totalFlexibility > 0;

        var start = Padding.GetLeftOrTopInset(mainAxis);
        if (!hasFlexibleChildren)
            start += spareSpace * GetAlignment(mainAxis);

        foreach (var item in Items)
        {
            var size = LayoutUpdater.MeasureObject(item.Object, mainAxis);
            var itemLength = size.Preferred;
            if (hasFlexibleChildren)
            {
                var flexibility = size.Flexible + (stretchesOnMainAxis ? 1 : 0);
                itemLength += spareSpace * flexibility / totalFlexibility;
            }

            PlaceItem(item, mainAxis, start, itemLength);
            start += itemLength + Spacing;
        }
    }

    /// <summary>Aligns the children of a row vertically, or those of a column horizontally.</summary>
    void ArrangeOnCrossAxis(int crossAxis, float availableSpace)
    {
        foreach (var item in Items)
        {
            var size = LayoutUpdater.MeasureObject(item.Object, crossAxis);
            var fillsSpace = stretchesOnCrossAxis || size.Flexible > 0;
            var itemLength = fillsSpace ? availableSpace : MathF.Min(availableSpace, size.Preferred);

            var distanceToEdge = (availableSpace - itemLength) * GetAlignment(crossAxis);
            PlaceItem(item, crossAxis, Padding.GetLeftOrTopInset(crossAxis) + distanceToEdge, itemLength);
        }
    }
}

/// <summary>A layout that places children from left to right.</summary>
public sealed class RowLayout() : LinearLayout(LayoutAxis.Horizontal)
{
    private protected override bool TakesSpace(SceneObject child)
    {
        var isEmptyText = child.Get<Text>() is { Content: "" };
        if (!isEmptyText)
            return true;

        // an empty text takes no space, unless a LayoutElement gives it a size
        return child.Get<LayoutElement>() is not null;
    }
}

/// <summary>A layout that places children from top to bottom.</summary>
public sealed class ColumnLayout() : LinearLayout(LayoutAxis.Vertical);
