namespace Engine;

/// <summary>The size that layouts should give to its object. Each value that is -1 is calculated from the content of the object instead.</summary>
public sealed class LayoutElement : Component
{
    bool ignoresLayout;
    float minWidth = -1, minHeight = -1, preferredWidth = -1, preferredHeight = -1, flexibleWidth = -1, flexibleHeight = -1;

    /// <summary>True if layouts leave the object where it is.</summary>
    public bool IgnoresLayout { get => ignoresLayout; set => SetAndUpdateLayouts(ref ignoresLayout, value); }

    public float MinWidth { get => minWidth; set => SetAndUpdateLayouts(ref minWidth, value); }
    public float MinHeight { get => minHeight; set => SetAndUpdateLayouts(ref minHeight, value); }
    public float PreferredWidth { get => preferredWidth; set => SetAndUpdateLayouts(ref preferredWidth, value); }
    public float PreferredHeight { get => preferredHeight; set => SetAndUpdateLayouts(ref preferredHeight, value); }
    public float FlexibleWidth { get => flexibleWidth; set => SetAndUpdateLayouts(ref flexibleWidth, value); }
    public float FlexibleHeight { get => flexibleHeight; set => SetAndUpdateLayouts(ref flexibleHeight, value); }

    void SetAndUpdateLayouts<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;

        field = value;
        if (Object is not null) // a new component has no object yet
            World.Ui.ReportLayoutChange();
    }

    /// <summary>Returns the size for which layouts reserve space on an axis.</summary>
    /// <param name="contentSize">The size that the content of the object needs. It replaces each value of this element that is -1.</param>
    internal LayoutSize GetSize(LayoutSize contentSize, int axis)
    {
        var (ownMinimum, ownPreferred, ownFlexible) = axis == LayoutAxis.Horizontal
            ? (minWidth, preferredWidth, flexibleWidth)
            : (minHeight, preferredHeight, flexibleHeight);

        var minimum = ownMinimum >= 0 ? ownMinimum : contentSize.Minimum;
        var preferred = ownPreferred >= 0 ? ownPreferred : contentSize.Preferred;
        var flexible = ownFlexible >= 0 ? ownFlexible : contentSize.Flexible;
        return new LayoutSize(minimum, MathF.Max(minimum, preferred), flexible);
    }
}
