namespace Engine;

/// <summary>A flat strip along a path, for roads and rivers.</summary>
readonly record struct FlatStripShape(Vector3[] Path, float Width)
{
    public void AddTo(MeshBuilder mesh)
    {
        var lastLeft = 0;
        var lastRight = 0;
        for (var index = 0; index < Path.Length; index++)
        {
            var direction = Path[Math.Min(index + 1, Path.Length - 1)] - Path[Math.Max(index - 1, 0)];
            var aside = Vector3.Normalize(new Vector3(direction.Z, 0, -direction.X)) * Width / 2;
            var left = mesh.AddVertex(Path[index] + aside, Vector3.UnitY);
            var right = mesh.AddVertex(Path[index] - aside, Vector3.UnitY);
            if (index > 0)
                mesh.AddQuad(lastLeft, lastRight, right, left);
            lastLeft = left;
            lastRight = right;
        }
    }
}
