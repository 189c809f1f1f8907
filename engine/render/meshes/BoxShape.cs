namespace Engine;

/// <summary>A box that stands on its origin, with rounded edges. Its top can be narrower (taper) or moved aside (lean), which makes roofs and ramps.</summary>
readonly record struct BoxShape(Vector3 Size, float Bevel, Vector2 Taper, Vector2 Lean)
{
    // Meshes for distant objects leave out the narrow faces of broad boxes. A box is broad if its second longest side exceeds this multiple of the mesh's
    // tolerance, which is how much the mesh may differ from the exact shape.
    const float MinBroadWidth = 3;

    public void AddTo(MeshBuilder mesh)
    {
        if (Size.Y == 0)
        {
            var right = new Vector3(Size.X / 2, 0, 0);
            var front = new Vector3(0, 0, Size.Z / 2);
            mesh.AddQuad(mesh.AddVertex(-right - front, Vector3.UnitY), mesh.AddVertex(right - front, Vector3.UnitY),
                mesh.AddVertex(right + front, Vector3.UnitY), mesh.AddVertex(front - right, Vector3.UnitY));
            return;
        }

        var firstIndex = mesh.IndexCount;
        AddSurface(mesh);
        mesh.AddSolidBox(this, firstIndex);
    }

    void AddSurface(MeshBuilder mesh)
    {
        var half = Size / 2;
        var bevel = mesh.IsSimplified ? 0 : MathF.Min(Bevel, MathF.Min(half.X, MathF.Min(half.Y, half.Z)) * 0.9f);
        Span<Vector3> corners = stackalloc Vector3[24];
        Span<int> added = stackalloc int[24];

        // leaves out the narrow faces of a board, a sign or a window, because they can't be seen from far away
        var width = MathF.Max(MathF.Min(Size.X, Size.Y), MathF.Min(MathF.Max(Size.X, Size.Y), Size.Z));
        var leastEdge = mesh.IsSimplified && width > MinBroadWidth * mesh.ToleranceScaledToShape ? mesh.ToleranceScaledToShape : 0;
        for (var face = 0; face < 6; face++)
        {
            var axis = face / 2;
            var side = face % 2 * 2 - 1;
            if (MathF.Min(Size[(axis + 1) % 3], Size[(axis + 2) % 3]) < leastEdge)
                continue;
            for (var corner = 0; corner < 4; corner++)
            {
                var signs = GetCornerSigns(axis, side, corner);
                var point = signs * (half - new Vector3(bevel));
                point[axis] = side * half[axis];
                corners[face * 4 + corner] = ApplyTaperAndLean(point);
            }

            var a = corners[face * 4];
            var b = corners[face * 4 + 1];
            var c = corners[face * 4 + 3];
            var d = corners[face * 4 + 2];
            var normal = Vector3.Cross(c - a, d - b);
            var outwards = Vector3.Zero;
            outwards[axis] = side;
            if (normal.LengthSquared() < 1e-12f)
                normal = outwards;
            else if (Vector3.Dot(normal, outwards) < 0)
                normal = -normal;
            for (var corner = 0; corner < 4; corner++)
                added[face * 4 + corner] = mesh.AddVertex(corners[face * 4 + corner], Vector3.Normalize(normal));
            mesh.AddQuad(added[face * 4], added[face * 4 + 1], added[face * 4 + 3], added[face * 4 + 2]);
        }

        if (bevel > 0)
            AddEdges(mesh, added);
    }

    /// <summary>Adds the strips between neighbouring faces. They use the normals of these faces, so that the light changes gradually around the edge.</summary>
    static void AddEdges(MeshBuilder mesh, ReadOnlySpan<int> added)
    {
        for (var first = 0; first < 3; first++)
            for (var second = first + 1; second < 3; second++)
                for (var sides = 0; sides < 4; sides++)
                {
                    var signs = Vector3.Zero;
                    signs[first] = sides % 2 * 2 - 1;
                    signs[second] = sides / 2 * 2 - 1;
                    var third = 3 - first - second;
                    var low = signs;
                    var high = signs;
                    low[third] = -1;
                    high[third] = 1;
                    mesh.AddQuad(GetVertex(added, first, low), GetVertex(added, first, high), GetVertex(added, second, high), GetVertex(added, second, low));
                }

        for (var corner = 0; corner < 8; corner++)
        {
            var signs = new Vector3(corner % 2 * 2 - 1, corner / 2 % 2 * 2 - 1, corner / 4 * 2 - 1);
            mesh.AddTriangle(GetVertex(added, 0, signs), GetVertex(added, 1, signs), GetVertex(added, 2, signs));
        }
    }

    /// <summary>Returns the index of the vertex that one face of the box has at a corner.</summary>
    /// <param name="axis">The axis to which the face is perpendicular: 0 for x, 1 for y, 2 for z.</param>
    /// <param name="signs">The position of the corner: -1 or 1 on each axis.</param>
    static int GetVertex(ReadOnlySpan<int> added, int axis, Vector3 signs)
    {
        var next = (axis + 1) % 3;
        var last = (axis + 2) % 3;
        var face = axis * 2 + (signs[axis] > 0 ? 1 : 0);
        return added[face * 4 + (signs[next] > 0 ? 1 : 0) + (signs[last] > 0 ? 2 : 0)];
    }

    static Vector3 GetCornerSigns(int axis, int side, int corner)
    {
        var signs = Vector3.Zero;
        signs[axis] = side;
        signs[(axis + 1) % 3] = corner % 2 * 2 - 1;
        signs[(axis + 2) % 3] = corner / 2 * 2 - 1;
        return signs;
    }

    Vector3 ApplyTaperAndLean(Vector3 point)
    {
        var height = point.Y / Size.Y + 0.5f;
        return new Vector3(
            point.X * Maths.Lerp(1, Taper.X, height) + Lean.X * height,
            point.Y + Size.Y / 2,
            point.Z * Maths.Lerp(1, Taper.Y, height) + Lean.Y * height);
    }
}
