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
        if (Object is not null)
            World.Ui.ReportLayoutChange();
    }

    internal LayoutSize ApplyTo(LayoutSize own, int axis)
    {
        var (least, preferred, flexible) = axis == 0 ? (minWidth, preferredWidth, flexibleWidth) : (minHeight, preferredHeight, flexibleHeight);
        var size = new LayoutSize(least >= 0 ? least : own.Minimum, preferred >= 0 ? preferred : own.Preferred, flexible >= 0 ? flexible : own.Flexible);
        return size with { Preferred = MathF.Max(size.Minimum, size.Preferred) };
    }
}
