namespace Vantor.Utils;

public static class RendererExtensions
{
    /// <summary>Checks whether two rectangles overlap. Touching edges don't count.</summary>
    public static bool WorldSpaceOverlaps(this Rect rect, Rect other) => rect.WorldBounds.Overlaps(other.WorldBounds);
}
