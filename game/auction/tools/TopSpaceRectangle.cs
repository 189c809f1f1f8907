namespace Vantor;

/// <summary>A horizontal rectangle on top of an item. It can be merged with its neighbours.</summary>
public class TopSpaceRectangle(List<Vector3> vertices)
{
    /// <summary>The distance below which two corners count as the same one.</summary>
    public const float sameVertexDistance = 1e-6f;

    public List<Vector3> vertices = vertices;

    /// <summary>Merges another rectangle into this one if they share a side. Returns false if they don't.</summary>
    public bool MergeIfAdjacent(TopSpaceRectangle other)
    {
        var sharedCorners = vertices.FindAll(corner =>
            other.vertices.Exists(otherCorner => Vector3.Distance(corner, otherCorner) < sameVertexDistance));
        var hasSharedSide = sharedCorners.Count == 2;
        if (!hasSharedSide)
            return false;

        // the other rectangle also contains the shared corners, so they are left out here
        vertices = [.. vertices.Except(sharedCorners), .. other.vertices];
        return true;
    }
}
