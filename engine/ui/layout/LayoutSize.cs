namespace Engine;

/// <summary>What something would like to have along one axis.</summary>
/// <param name="Flexible">Its share of what is left over.</param>
public readonly record struct LayoutSize(float Least, float Preferred, float Flexible = 0);

/// <summary>A component that knows which size suits it.</summary>
public interface ILayoutItem
{
    /// <param name="axis">0 for the width; 1 for the height, when the width is known.</param>
    LayoutSize Measure(int axis);
}
