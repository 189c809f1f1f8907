namespace Vantor.Utils;

public static class RendererExtensions
{
    /// <summary>Checks whether two rectangles overlap. Touching edges don't count.</summary>
    public static bool WorldSpaceOverlaps(this AnchoredRect rect, AnchoredRect other) => rect.WorldBounds.Overlaps(other.WorldBounds);
}
