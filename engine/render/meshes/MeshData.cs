namespace Engine;

/// <summary>Triangles in memory, ready to be drawn.</summary>
public sealed record MeshData(Vertex[] Vertices, ushort[] Indices, Box3 Bounds)
{
    public static readonly MeshData Empty = new([], [], Box3.Empty);

    public int TriangleCount => Indices.Length / 3;

    /// <summary>Returns the distance at which a ray hits the surface, from either side, or null. The ray must be in the mesh's coordinates.</summary>
    public float? FindHitDistance(in Ray ray)
    {
        var nearestDistance = float.MaxValue;
        for (var index = 0; index < Indices.Length; index += 3)
        {
            var a = Vertices[Indices[index]].Position;
            var b = Vertices[Indices[index + 1]].Position;
            var c = Vertices[Indices[index + 2]].Position;
            if (FindHitDistance(ray, a, b, c) is { } distance && distance < nearestDistance)
                nearestDistance = distance;
        }

        return nearestDistance < float.MaxValue ? nearestDistance : null;
    }

    /// <summary>Returns the distance at which a ray hits a triangle, or null.</summary>
    static float? FindHitDistance(in Ray ray, Vector3 a, Vector3 b, Vector3 c)
    {
        // Solves the equation origin + distance * direction = a + u * ab + v * ac, which describes the point where the ray hits the triangle's plane. The
        // solution is known as the Möller–Trumbore algorithm.
        var ab = b - a;
        var ac = c - a;
        var toOrigin = ray.Origin - a;
        var directionCrossAc = Vector3.Cross(ray.Direction, ac);
        var toOriginCrossAb = Vector3.Cross(toOrigin, ab);
        var determinant = Vector3.Dot(ab, directionCrossAc);

        var u = Vector3.Dot(toOrigin, directionCrossAc) / determinant;
        var v = Vector3.Dot(ray.Direction, toOriginCrossAb) / determinant;
        var distance = Vector3.Dot(ac, toOriginCrossAb) / determinant;

        // for a ray that is parallel to the plane, the determinant is 0, so u and v are infinite or no numbers
        var isInsideTriangle = u >= 0 && v >= 0 && u + v <= 1;
        return isInsideTriangle && distance >= 0 ? distance : null;
    }
}
