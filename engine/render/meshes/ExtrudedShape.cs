namespace Engine;

/// <summary>A plate with a certain outline and thickness. It faces the z axis, and its middle lies at z = 0.</summary>
readonly record struct ExtrudedShape(Vector2[] Outline, float Thickness, float Bevel, bool IsSmooth)
{
    const float SmoothCornerCosine = 0.72f;

    public void AddTo(MeshBuilder mesh)
    {
        var points = IsSmooth ? SmoothOutline(Outline, mesh.IsSimplified ? 2 : 4) : [.. Outline];
        if (GetSignedArea(points) < 0)
            Array.Reverse(points);
        var count = points.Length;
        var bevel = mesh.IsSimplified ? 0 : MathF.Min(Bevel, Thickness * 0.45f);
        var normals = new Vector2[count];
        for (var index = 0; index < count; index++)
        {
            var edge = points[(index + 1) % count] - points[index];
            normals[index] = edge == Vector2.Zero ? Vector2.UnitX : Vector2.Normalize(new Vector2(edge.Y, -edge.X));
        }

        var inner = new Vector2[count];
        for (var index = 0; index < count; index++)
        {
            var before = normals[(index + count - 1) % count];
            var after = normals[index];
            inner[index] = points[index] - (before + after) * (bevel / MathF.Max(0.4f, 1 + Vector2.Dot(before, after)));
        }

        var cuts = Triangulate(points);
        Span<int> face = count <= 256 ? stackalloc int[count] : new int[count];
        foreach (var side in (ReadOnlySpan<int>)[1, -1])
        {
            for (var index = 0; index < count; index++)
                face[index] = mesh.AddVertex(new Vector3(inner[index], side * Thickness / 2), new Vector3(0, 0, side));
            foreach (var (a, b, c) in cuts)
                mesh.AddTriangle(face[a], face[b], face[c]);
            if (Thickness <= 0)
                return;

            if (bevel <= 0)
                continue;
            for (var index = 0; index < count; index++)
            {
                var next = (index + 1) % count;
                var depth = side * (Thickness / 2 - bevel);
                mesh.AddQuad(face[index], face[next],
                    mesh.AddVertex(new Vector3(points[next], depth), GetSideNormal(normals, index, next)),
                    mesh.AddVertex(new Vector3(points[index], depth), GetSideNormal(normals, index, index)));
            }
        }

        for (var index = 0; index < count; index++)
        {
            var next = (index + 1) % count;
            var depth = Thickness / 2 - bevel;
            var from = GetSideNormal(normals, index, index);
            var to = GetSideNormal(normals, index, next);
            mesh.AddQuad(mesh.AddVertex(new Vector3(points[index], depth), from), mesh.AddVertex(new Vector3(points[next], depth), to),
                mesh.AddVertex(new Vector3(points[next], -depth), to), mesh.AddVertex(new Vector3(points[index], -depth), from));
        }
    }

    /// <summary>Returns the normal of an edge at one of its corners. At a soft corner, this normal is mixed with the normal of the neighbouring edge.</summary>
    static Vector3 GetSideNormal(Vector2[] normals, int edge, int corner)
    {
        var other = normals[corner == edge ? (edge + normals.Length - 1) % normals.Length : corner];
        return new Vector3(Vector2.Dot(normals[edge], other) > SmoothCornerCosine ? Vector2.Normalize(normals[edge] + other) : normals[edge], 0);
    }

    public static Vector2[] SmoothOutline(Vector2[] points, int pointsPerEdge)
    {
        var result = new Vector2[points.Length * pointsPerEdge];
        for (var index = 0; index < points.Length; index++)
        {
            var a = points[(index + points.Length - 1) % points.Length];
            var b = points[index];
            var c = points[(index + 1) % points.Length];
            var d = points[(index + 2) % points.Length];
            for (var step = 0; step < pointsPerEdge; step++)
            {
                var t = step / (float)pointsPerEdge;
                result[index * pointsPerEdge + step] = 0.5f * (2 * b + (c - a) * t + (2 * a - 5 * b + 4 * c - d) * t * t + (3 * b - a - 3 * c + d) * t * t * t);
            }
        }

        return result;
    }

    static float GetSignedArea(Vector2[] points)
    {
        var area = 0f;
        for (var index = 0; index < points.Length; index++)
            area += Cross(points[index], points[(index + 1) % points.Length]);
        return area;
    }

    static float Cross(Vector2 a, Vector2 b) => a.X * b.Y - a.Y * b.X;

    /// <summary>Divides the outline into triangles by cutting off one corner after another, all the way around. If all triangles met in one corner, they would
    /// be long and thin, which is slow to draw.</summary>
    static List<(int A, int B, int C)> Triangulate(Vector2[] points)
    {
        var left = Enumerable.Range(0, points.Length).ToList();
        var result = new List<(int, int, int)>(points.Length);
        for (var (at, tries) = (0, 0); left.Count > 2 && tries < left.Count;)
        {
            var ear = (at + 1) % left.Count;
            var a = left[at % left.Count];
            var b = left[ear];
            var c = left[(at + 2) % left.Count];
            if (Cross(points[b] - points[a], points[c] - points[b]) < 0 || ContainsAnyPoint(left, points, a, b, c))
            {
                at++;
                tries++;
                continue;
            }

            result.Add((a, b, c));
            left.RemoveAt(ear);
            at = ear;
            tries = 0;
        }

        return result;
    }

    static bool ContainsAnyPoint(List<int> corners, Vector2[] points, int a, int b, int c)
    {
        var first = points[a];
        var second = points[b];
        var third = points[c];
        foreach (var other in corners)
            if (IsInside(points[other], first, second, third) && other != a && other != b && other != c)
                return true;
        return false;
    }

    static bool IsInside(Vector2 point, Vector2 a, Vector2 b, Vector2 c) =>
        Cross(b - a, point - a) > 0 && Cross(c - b, point - b) > 0 && Cross(a - c, point - c) > 0;
}
