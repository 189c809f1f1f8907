namespace Engine;

/// <summary>The size that an object of the interface needs on one axis.</summary>
/// <param name="Flexible">How much of the remaining space the object gets, in relation to the other objects; 0 for none.</param>
public readonly record struct LayoutSize(float Minimum, float Preferred, float Flexible = 0);

/// <summary>A component that knows which size it needs.</summary>
public interface ILayoutItem
{
    /// <summary>Returns the size that the component needs on an axis.</summary>
    /// <param name="axis">0 for the width, 1 for the height. The width is already set when the height is requested.</param>
    LayoutSize Measure(int axis);
}
