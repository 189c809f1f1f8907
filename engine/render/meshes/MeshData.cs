namespace Engine;

/// <summary>Triangles in memory, ready to be drawn.</summary>
public sealed record MeshData(Vertex[] Vertices, ushort[] Indices, Box3 Bounds)
{
    public static readonly MeshData Empty = new([], [], Box3.Empty);

    public int TriangleCount => Indices.Length / 3;

    /// <summary>Returns the distance at which a ray hits the surface, from either side, or null. The ray must be in the mesh's coordinates.</summary>
    public float? FindHitDistance(in Ray ray)
    {
        var nearest = float.MaxValue;
        for (var at = 0; at < Indices.Length; at += 3)
        {
            var corner = Vertices[Indices[at]].Position;
            var one = Vertices[Indices[at + 1]].Position - corner;
            var other = Vertices[Indices[at + 2]].Position - corner;
            var way = ray.Origin - corner;
            var across = Vector3.Cross(ray.Direction, other);
            var along = Vector3.Cross(way, one);
            var volume = Vector3.Dot(one, across);
            var u = Vector3.Dot(way, across) / volume;
            var v = Vector3.Dot(ray.Direction, along) / volume;
            var distance = Vector3.Dot(other, along) / volume;
            if (u >= 0 && v >= 0 && u + v <= 1 && distance >= 0 && distance < nearest)
                nearest = distance;
        }

        return nearest < float.MaxValue ? nearest : null;
    }
}
