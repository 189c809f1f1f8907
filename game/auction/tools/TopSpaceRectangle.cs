namespace Vantor;

/// <summary>A level area that may grow by its neighbours.</summary>
public class TopSpaceRectangle(List<Vector3> vertices)
{
    /// <summary>Corners that are closer are one.</summary>
    public const float sameVertexDistance = 1e-6f;

    public List<Vector3> vertices = vertices;

    /// <summary>Takes in a rectangle that shares one side with this one.</summary>
    public bool MergeIfAdjacent(TopSpaceRectangle other)
    {
        var shared = vertices.FindAll(corner => other.vertices.Exists(theirs => Vector3.Distance(corner, theirs) < sameVertexDistance));
        if (shared.Count != 2)
            return false;
        vertices = [.. vertices.Except(shared), .. other.vertices];
        return true;
    }
}
