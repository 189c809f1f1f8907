namespace Vantor.Utils;

public static class TransformExtensions
{
    /// <summary>Returns the rectangle of an interface object as a box, relative to its pivot. Returns an empty box for other objects.</summary>
    public static Box3 CalculateRelativeLocalBounds(this SceneObject transform) =>
        transform.Rect?.LocalBounds is { } local ? new Box3(new(local.Min, 0), new(local.Max, 0)) : default;
}
