namespace Engine;

/// <summary>The size that an object of the interface needs on one axis.</summary>
/// <param name="Flexible">How much of the remaining space the object gets, in relation to the other objects; 0 for none.</param>
public readonly record struct LayoutSize(float Minimum, float Preferred, float Flexible = 0)
{
    /// <summary>Returns a size that is large enough for two contents which share the same place.</summary>
    internal static LayoutSize Max(LayoutSize a, LayoutSize b) => new(
        MathF.Max(a.Minimum, b.Minimum),
        MathF.Max(a.Preferred, b.Preferred),
        MathF.Max(a.Flexible, b.Flexible));
}

/// <summary>A component that knows which size it needs.</summary>
public interface ILayoutItem
{
    /// <summary>Returns the size that the component needs on an axis.</summary>
    /// <param name="axis"><see cref="LayoutAxis.Horizontal"/> for the width, <see cref="LayoutAxis.Vertical"/> for the height. The width is already set when
    /// the height is requested.</param>
    LayoutSize Measure(int axis);
}

/// <summary>The two axes on which layouts work one after the other. Each is an index for the numbers of a <see cref="Vector2"/>.</summary>
public static class LayoutAxis
{
    public const int Horizontal = 0;
    public const int Vertical = 1;
}
