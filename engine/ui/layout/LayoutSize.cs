namespace Engine;

/// <summary>The size that something needs on one axis.</summary>
/// <param name="Flexible">Its share of the space that is left over.</param>
public readonly record struct LayoutSize(float Minimum, float Preferred, float Flexible = 0);

/// <summary>A component that knows which size it needs.</summary>
public interface ILayoutItem
{
    /// <summary>Returns the size that the component needs on an axis.</summary>
    /// <param name="axis">0 for the width, 1 for the height. The width is already set when the height is requested.</param>
    LayoutSize Measure(int axis);
}
