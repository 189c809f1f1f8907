namespace Vantor.Utils;

public static class TransformExtensions
{
    /// <summary>The box of an interface rectangle around its own pivot; an empty one for everything else.</summary>
    public static Box3 CalculateRelativeLocalBounds(this SceneObject transform) =>
        transform.Rect?.Local is { } local ? new Box3(new(local.Min, 0), new(local.Max, 0)) : default;
}
