namespace Vantor.Utils;

public static class RendererExtensions
{
    /// <summary>Whether two interface rectangles share some area; a common edge is none.</summary>
    public static bool WorldSpaceOverlaps(this Rect one, Rect other) => one.World.Overlaps(other.World);
}
