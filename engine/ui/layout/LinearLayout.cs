namespace Engine;

/// <summary>Base class for layouts that place children one after another.</summary>
public abstract class LinearLayout(int lineAxis) : Layout
{
    bool stretchesChildren = true;
    bool distributesSpace;

    /// <summary>True if every child gets the full height of the row, or the full width of the column.</summary>
    public bool StretchesChildrenOnCrossAxis { get => stretchesChildren; set => SetAndUpdateLayouts(ref stretchesChildren, value); }

    /// <summary>True if the space that is left over is divided among all children, even if they aren't flexible.</summary>
    public bool StretchesChildrenOnMainAxis { get => distributesSpace; set => SetAndUpdateLayouts(ref distributesSpace, value); }

    internal override void MeasureChildren(int axis)
    {
        var least = 0f;
        var preferred = 0f;
        var flexible = 0f;
        foreach (var item in Items)
        {
            var size = LayoutUpdater.MeasureObject(item.Object, axis);
            if (axis == lineAxis)
            {
                least = least + size.Minimum;
                preferred = preferred + size.Preferred;
                flexible = flexible + size.Flexible;
            }
            else
                (least, preferred, flexible) = (MathF.Max(least, size.Minimum), MathF.Max(preferred, size.Preferred), MathF.Max(flexible, size.Flexible));
        }

        var extra = Padding.GetTotalInset(axis) + (axis == lineAxis ? Spacing * Math.Max(0, Items.Count - 1) : 0);
        NeededSizes[axis] = new LayoutSize(least + extra, preferred + extra, flexible);
    }

    internal override void ArrangeChildren(int axis)
    {
        var availableSpace = Rect.Size[axis] - Padding.GetTotalInset(axis);
        if (axis == lineAxis)
            ArrangeLine(axis, availableSpace);
        else
            foreach (var item in Items)
            {
                var size = LayoutUpdater.MeasureObject(item.Object, axis);
                var given = stretchesChildren || size.Flexible > 0 ? availableSpace : MathF.Min(availableSpace, size.Preferred);
                PlaceItem(item, axis, Padding.GetLeftOrTopInset(axis) + (availableSpace - given) * GetAlignment(axis), given);
            }
    }

    void ArrangeLine(int axis, float availableSpace)
    {
        var spare = availableSpace - (NeededSizes[axis].Preferred - Padding.GetTotalInset(axis));
        var flexible = NeededSizes[axis].Flexible + (distributesSpace ? Items.Count : 0);
        var shrink = spare < 0 && NeededSizes[axis].Preferred > NeededSizes[axis].Minimum
            ? MathF.Min(1, -spare / (NeededSizes[axis].Preferred - NeededSizes[axis].Minimum))
            : 0;
        var from = Padding.GetLeftOrTopInset(axis) + (flexible > 0 ? 0 : MathF.Max(0, spare) * GetAlignment(axis));
        foreach (var item in Items)
        {
            var size = LayoutUpdater.MeasureObject(item.Object, axis);
            var given = size.Preferred - shrink * (size.Preferred - size.Minimum);
            if (spare > 0 && flexible > 0)
                given += spare * (size.Flexible + (distributesSpace ? 1 : 0)) / flexible;
            PlaceItem(item, axis, from, given);
            from += given + Spacing;
        }
    }

    float GetAlignment(int axis) => axis == 0 ? Alignment.X : 1 - Alignment.Y;
}

/// <summary>A layout that places children from left to right.</summary>
public sealed class RowLayout() : LinearLayout(0)
{
    // an empty text takes no space, unless a LayoutElement gives it a size
    private protected override bool TakesSpace(SceneObject child) => child.Get<Text>() is not { Content: "" } || child.Get<LayoutElement>() is not null;
}

/// <summary>A layout that places children from top to bottom.</summary>
public sealed class ColumnLayout() : LinearLayout(1);
