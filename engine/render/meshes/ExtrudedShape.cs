namespace Engine;

/// <summary>A plate with a certain outline and thickness. It faces the z axis, and its middle lies at z = 0.</summary>
readonly record struct ExtrudedShape(Vector2[] Outline, float Thickness, float Bevel, bool IsSmooth)
{
    // a corner looks soft if the cosine of the angle between its edges is larger
    const float SoftCornerCosine = 0.72f;

    /// <summary>Adds the front, the back, the rounded edges and the wall of the plate to a mesh.</summary>
    public void AddTo(MeshBuilder mesh)
    {
        var corners = GetCounterclockwiseCorners(piecesPerSmoothEdge: mesh.IsSimplified ? 2 : 4);
        var edgeNormals = GetEdgeNormals(corners);
        var bevel = mesh.IsSimplified ? 0 : MathF.Min(Bevel, Thickness * 0.45f);
        var faceCorners = ShrinkOutline(corners, edgeNormals, bevel);
        var triangles = Triangulate(corners);

        var front = AddFace(mesh, faceCorners, triangles, side: 1);
        var isOnlyFront = Thickness <= 0;
        if (isOnlyFront)
            return;

        var wallZ = Thickness / 2 - bevel;
        if (bevel > 0)
            AddBevel(mesh, front, corners, edgeNormals, wallZ);
        var back = AddFace(mesh, faceCorners, triangles, side: -1);
        if (bevel > 0)
            AddBevel(mesh, back, corners, edgeNormals, -wallZ);
        AddWall(mesh, corners, edgeNormals, wallZ);
    }

    Vector2[] GetCounterclockwiseCorners(int piecesPerSmoothEdge)
    {
        var corners = IsSmooth ? PathSmoother.SmoothOutline(Outline, piecesPerSmoothEdge, isClosed: true) : [.. Outline];

        // an outline that runs clockwise has a negative area
        if (GetSignedArea(corners) < 0)
            Array.Reverse(corners);
        return corners;
    }

    /// <summary>Returns the outward direction of each edge. An edge leads from the corner with the same index to the next one.</summary>
    static Vector2[] GetEdgeNormals(Vector2[] corners)
    {
        var edgeNormals = new Vector2[corners.Length];
        for (var index = 0; index < corners.Length; index++)
        {
            var edge = corners[(index + 1) % corners.Length] - corners[index];
            edgeNormals[index] = edge == Vector2.Zero ? Vector2.UnitX : Vector2.Normalize(new Vector2(edge.Y, -edge.X));
        }

        return edgeNormals;
    }

    /// <summary>Moves all edges of an outline inwards by a distance.</summary>
    static Vector2[] ShrinkOutline(Vector2[] corners, Vector2[] edgeNormals, float distance)
    {
        var innerCorners = new Vector2[corners.Length];
        for (var index = 0; index < corners.Length; index++)
        {
            var normalBefore = edgeNormals[(index + corners.Length - 1) % corners.Length];
            var normalAfter = edgeNormals[index];

            // at a sharp corner, the sum of both normals is short, so the factor is larger, up to a limit
            var outwards = normalBefore + normalAfter;
            var factor = distance / MathF.Max(0.4f, 1 + Vector2.Dot(normalBefore, normalAfter));
            innerCorners[index] = corners[index] - outwards * factor;
        }

        return innerCorners;
    }

    /// <summary>Adds the flat front or back. Returns the indices of its vertices.</summary>
    /// <param name="side">1 for the front, -1 for the back.</param>
    int[] AddFace(MeshBuilder mesh, Vector2[] faceCorners, List<(int A, int B, int C)> triangles, int side)
    {
        var vertices = new int[faceCorners.Length];
        for (var index = 0; index < vertices.Length; index++)
            vertices[index] = mesh.AddVertex(new Vector3(faceCorners[index], side * Thickness / 2), new Vector3(0, 0, side));

        foreach (var (a, b, c) in triangles)
            mesh.AddTriangle(vertices[a], vertices[b], vertices[c]);
        return vertices;
    }

    /// <summary>Adds the rounded edge between a face and the wall, which begins at <paramref name="wallZ"/>.</summary>
    static void AddBevel(MeshBuilder mesh, int[] faceVertices, Vector2[] corners, Vector2[] edgeNormals, float wallZ)
    {
        for (var index = 0; index < corners.Length; index++)
        {
            var next = (index + 1) % corners.Length;
            var (startNormal, endNormal) = GetWallNormals(edgeNormals, index);
            var wallEnd = mesh.AddVertex(new Vector3(corners[next], wallZ), endNormal);
            var wallStart = mesh.AddVertex(new Vector3(corners[index], wallZ), startNormal);
            mesh.AddQuad(faceVertices[index], faceVertices[next], wallEnd, wallStart);
        }
    }

    /// <summary>Adds the wall around the plate.</summary>
    /// <param name="frontZ">Where the wall begins at the front. It ends at the same distance at the back.</param>
    static void AddWall(MeshBuilder mesh, Vector2[] corners, Vector2[] edgeNormals, float frontZ)
    {
        for (var index = 0; index < corners.Length; index++)
        {
            var start = corners[index];
            var end = corners[(index + 1) % corners.Length];
            var (startNormal, endNormal) = GetWallNormals(edgeNormals, index);
            mesh.AddQuad(
                mesh.AddVertex(new Vector3(start, frontZ), startNormal),
                mesh.AddVertex(new Vector3(end, frontZ), endNormal),
                mesh.AddVertex(new Vector3(end, -frontZ), endNormal),
                mesh.AddVertex(new Vector3(start, -frontZ), startNormal));
        }
    }

    /// <summary>Returns the normals of the wall at both ends of an edge.</summary>
    static (Vector3 Start, Vector3 End) GetWallNormals(Vector2[] edgeNormals, int edge)
    {
        var normalBefore = edgeNormals[(edge + edgeNormals.Length - 1) % edgeNormals.Length];
        var normalAfter = edgeNormals[(edge + 1) % edgeNormals.Length];
        return (GetCornerNormal(edgeNormals[edge], normalBefore), GetCornerNormal(edgeNormals[edge], normalAfter));
    }

    /// <summary>Returns the normal of an edge at a corner. At a soft corner, it is mixed with the normal of the neighbouring edge.</summary>
    static Vector3 GetCornerNormal(Vector2 edgeNormal, Vector2 neighbourNormal)
    {
        var isSoftCorner = Vector2.Dot(edgeNormal, neighbourNormal) > SoftCornerCosine;
        var normal = isSoftCorner ? Vector2.Normalize(edgeNormal + neighbourNormal) : edgeNormal;
        return new Vector3(normal, 0);
    }

    /// <summary>Returns twice the area inside an outline. It is negative if the outline runs clockwise.</summary>
    static float GetSignedArea(Vector2[] corners)
    {
        var area = 0f;
        for (var index = 0; index < corners.Length; index++)
            area += Cross(corners[index], corners[(index + 1) % corners.Length]);
        return area;
    }

    /// <summary>Returns a number above 0 if the second direction is to the left of the first one, and below 0 if it is to the right.</summary>
    static float Cross(Vector2 first, Vector2 second) => first.X * second.Y - first.Y * second.X;

    /// <summary>Returns true if the second direction is to the right of the first one.</summary>
    static bool TurnsRight(Vector2 first, Vector2 second) => Cross(first, second) < 0;

    /// <summary>Divides the outline into triangles by cutting off one corner after another, all the way around. If all triangles met in one corner, they would
    /// be long and thin, which is slow to draw.</summary>
    static List<(int A, int B, int C)> Triangulate(Vector2[] corners)
    {
        var triangles = new List<(int, int, int)>(corners.Length);
        var remainingCorners = Enumerable.Range(0, corners.Length).ToList();
        var position = 0;

        // gives up when a whole round has found no corner that can be cut off
        var failedAttempts = 0;
        while (remainingCorners.Count > 2 && failedAttempts < remainingCorners.Count)
        {
            var middlePosition = (position + 1) % remainingCorners.Count;
            var before = remainingCorners[position % remainingCorners.Count];
            var middle = remainingCorners[middlePosition];
            var after = remainingCorners[(position + 2) % remainingCorners.Count];
            if (!CanCutOff(before, middle, after, corners, remainingCorners))
            {
                position++;
                failedAttempts++;
                continue;
            }

            // continues behind the corner that is cut off
            triangles.Add((before, middle, after));
            remainingCorners.RemoveAt(middlePosition);
            position = middlePosition;
            failedAttempts = 0;
        }

        return triangles;
    }

    /// <summary>Returns true if the triangle of three neighbouring corners lies inside the outline, so that its middle corner can be cut off.</summary>
    static bool CanCutOff(int before, int middle, int after, Vector2[] corners, List<int> remainingCorners)
    {
        var a = corners[before];
        var b = corners[middle];
        var c = corners[after];

        // the outline runs counterclockwise, so it turns right at a corner that points inwards
        var pointsInwards = TurnsRight(b - a, c - b);
        if (pointsInwards)
            return false;

        // no other corner may lie inside the triangle
        foreach (var corner in remainingCorners)
        {
            var isOfTriangle = corner == before || corner == middle || corner == after;
            if (!isOfTriangle && IsInside(corners[corner], a, b, c))
                return false;
        }

        return true;
    }

    /// <summary>Returns true if a point lies inside a triangle, whose corners run counterclockwise.</summary>
    static bool IsInside(Vector2 point, Vector2 a, Vector2 b, Vector2 c) =>
        Cross(b - a, point - a) > 0 && Cross(c - b, point - b) > 0 && Cross(a - c, point - c) > 0;
}
