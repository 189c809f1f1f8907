namespace Vantor.Utils;

public static class RendererExtensions
{
    /// <summary>Checks whether two rectangles overlap. Touching edges don't count.</summary>
    public static bool WorldSpaceOverlaps(this Rect one, Rect other) => one.WorldBounds.Overlaps(other.WorldBounds);
}
