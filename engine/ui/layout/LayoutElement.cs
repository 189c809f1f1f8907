namespace Engine;

/// <summary>The size that a layout should give to its object. -1 leaves a value to the content of the object.</summary>
public sealed class LayoutElement : Component
{
    bool ignoresLayout;
    float minWidth = -1, minHeight = -1, width = -1, height = -1, flexibleWidth = -1, flexibleHeight = -1;

    /// <summary>True if layouts leave the object where it is.</summary>
    public bool IgnoresLayout { get => ignoresLayout; set => Set(ref ignoresLayout, value); }

    public float MinWidth { get => minWidth; set => Set(ref minWidth, value); }
    public float MinHeight { get => minHeight; set => Set(ref minHeight, value); }
    public float Width { get => width; set => Set(ref width, value); }
    public float Height { get => height; set => Set(ref height, value); }
    public float FlexibleWidth { get => flexibleWidth; set => Set(ref flexibleWidth, value); }
    public float FlexibleHeight { get => flexibleHeight; set => Set(ref flexibleHeight, value); }

    void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        if (Object is not null)
            World.Ui.ReportLayoutChange();
    }

    internal LayoutSize ApplyTo(LayoutSize own, int axis)
    {
        var (least, preferred, flexible) = axis == 0 ? (minWidth, width, flexibleWidth) : (minHeight, height, flexibleHeight);
        var size = new LayoutSize(least >= 0 ? least : own.Minimum, preferred >= 0 ? preferred : own.Preferred, flexible >= 0 ? flexible : own.Flexible);
        return size with { Preferred = MathF.Max(size.Minimum, size.Preferred) };
    }
}
