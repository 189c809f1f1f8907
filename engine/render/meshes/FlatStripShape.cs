namespace Engine;

/// <summary>A flat strip along a path, for roads and rivers.</summary>
readonly record struct FlatStripShape(Vector3[] Path, float Width)
{
    /// <summary>Adds the strip to a mesh. It has two vertices for each point of the path: one at the left edge, one at the right.</summary>
    public void AddTo(MeshBuilder mesh)
    {
        var previousLeft = 0;
        var previousRight = 0;
        for (var index = 0; index < Path.Length; index++)
        {
            // the strip's edges are at right angles to the direction of the path
            var previousPoint = Path[Math.Max(index - 1, 0)];
            var nextPoint = Path[Math.Min(index + 1, Path.Length - 1)];
            var direction = nextPoint - previousPoint;
            var toLeftEdge = Vector3.Normalize(new Vector3(direction.Z, 0, -direction.X)) * Width / 2;

            var left = mesh.AddVertex(Path[index] + toLeftEdge, Vector3.UnitY);
            var right = mesh.AddVertex(Path[index] - toLeftEdge, Vector3.UnitY);
            var isFirstPoint = index == 0;
            if (!isFirstPoint)
                mesh.AddQuad(previousLeft, previousRight, right, left);
            previousLeft = left;
            previousRight = right;
        }
    }
}
