namespace Engine;

/// <summary>Base class for layouts that place children one after another.</summary>
public abstract class LinearLayout(int lineAxis) : Layout
{
    bool stretches = true;
    bool spreads;

    /// <summary>True if every child gets the full height of the row, or the full width of the column.</summary>
    public bool StretchesChildren { get => stretches; set => Set(ref stretches, value); }

    /// <summary>True if the space that is left over is divided among all children, even if they aren't flexible.</summary>
    public bool DistributesSpace { get => spreads; set => Set(ref spreads, value); }

    internal override void Sum(int axis)
    {
        var (least, preferred, flexible) = (0f, 0f, 0f);
        foreach (var item in Items)
        {
            var size = LayoutUpdater.Measure(item.Object, axis);
            if (axis == lineAxis)
                (least, preferred, flexible) = (least + size.Minimum, preferred + size.Preferred, flexible + size.Flexible);
            else
                (least, preferred, flexible) = (MathF.Max(least, size.Minimum), MathF.Max(preferred, size.Preferred), MathF.Max(flexible, size.Flexible));
        }
        var extra = Padding.GetTotal(axis) + (axis == lineAxis ? Spacing * Math.Max(0, Items.Count - 1) : 0);
        Wanted[axis] = new LayoutSize(least + extra, preferred + extra, flexible);
    }

    internal override void Arrange(int axis)
    {
        var availableSpace = Rect.Size[axis] - Padding.GetTotal(axis);
        if (axis == lineAxis)
            ArrangeLine(axis, availableSpace);
        else
            foreach (var item in Items)
            {
                var size = LayoutUpdater.Measure(item.Object, axis);
                var given = stretches || size.Flexible > 0 ? availableSpace : MathF.Min(availableSpace, size.Preferred);
                Place(item, axis, Padding.GetStart(axis) + (availableSpace - given) * Share(axis), given);
            }
    }

    void ArrangeLine(int axis, float availableSpace)
    {
        var spare = availableSpace - (Wanted[axis].Preferred - Padding.GetTotal(axis));
        var flexible = Wanted[axis].Flexible + (spreads ? Items.Count : 0);
        var shrink = spare < 0 && Wanted[axis].Preferred > Wanted[axis].Minimum
            ? MathF.Min(1, -spare / (Wanted[axis].Preferred - Wanted[axis].Minimum))
            : 0;
        var from = Padding.GetStart(axis) + (flexible > 0 ? 0 : MathF.Max(0, spare) * Share(axis));
        foreach (var item in Items)
        {
            var size = LayoutUpdater.Measure(item.Object, axis);
            var given = size.Preferred - shrink * (size.Preferred - size.Minimum);
            if (spare > 0 && flexible > 0)
                given += spare * (size.Flexible + (spreads ? 1 : 0)) / flexible;
            Place(item, axis, from, given);
            from += given + Spacing;
        }
    }

    float Share(int axis) => axis == 0 ? Alignment.X : 1 - Alignment.Y;
}

/// <summary>A layout that places children from left to right.</summary>
public sealed class RowLayout() : LinearLayout(0)
{
    // an empty text takes no space, unless a LayoutElement gives it a size
    private protected override bool TakesRoom(SceneObject child) => child.Get<Text>() is not { Content: "" } || child.Get<LayoutElement>() is not null;
}

/// <summary>A layout that places children from top to bottom.</summary>
public sealed class ColumnLayout() : LinearLayout(1);
