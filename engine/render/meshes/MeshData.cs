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
            var (one, other, way) = (Vertices[Indices[at + 1]].Position - corner, Vertices[Indices[at + 2]].Position - corner, ray.Origin - corner);
            var (across, along) = (Vector3.Cross(ray.Direction, other), Vector3.Cross(way, one));
            var volume = Vector3.Dot(one, across);
            var (u, v, distance) = (Vector3.Dot(way, across) / volume, Vector3.Dot(ray.Direction, along) / volume, Vector3.Dot(other, along) / volume);
            if (u >= 0 && v >= 0 && u + v <= 1 && distance >= 0 && distance < nearest)
                nearest = distance;
        }
        return nearest < float.MaxValue ? nearest : null;
    }
}
