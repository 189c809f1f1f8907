namespace Engine;

/// <summary>A box that stands on its origin, with rounded edges. Its top can be narrower (taper) or moved aside (lean), which makes roofs and ramps.</summary>
/// <param name="Taper">The width and depth of the top, as multiples of the size.</param>
/// <param name="Lean">How far the top is moved along x and z.</param>
readonly record struct BoxShape(Vector3 Size, float Bevel, Vector2 Taper, Vector2 Lean)
{
    // Meshes for distant objects leave out the narrow faces of broad boxes. A box is broad if its second longest side exceeds this multiple of the mesh's
    // tolerance, which is how much the mesh may differ from the exact shape.
    const float MinBroadWidth = 3;

    /// <summary>Adds the box to a mesh. A box without height has only an upper side.</summary>
    public void AddTo(MeshBuilder mesh)
    {
        if (Size.Y == 0)
        {
            AddUpperSideOnly(mesh);
            return;
        }

        var firstIndex = mesh.IndexCount;
        AddSurface(mesh);
        mesh.AddSolidBox(this, firstIndex);
    }

    void AddUpperSideOnly(MeshBuilder mesh)
    {
        var toRight = new Vector3(Size.X / 2, 0, 0);
        var toFront = new Vector3(0, 0, Size.Z / 2);
        mesh.AddQuad(
            mesh.AddVertex(-toRight - toFront, Vector3.UnitY),
            mesh.AddVertex(toRight - toFront, Vector3.UnitY),
            mesh.AddVertex(toRight + toFront, Vector3.UnitY),
            mesh.AddVertex(toFront - toRight, Vector3.UnitY));
    }

    void AddSurface(MeshBuilder mesh)
    {
        var maxBevel = MathF.Min(Size.X / 2, MathF.Min(Size.Y / 2, Size.Z / 2)) * 0.9f;
        var bevel = mesh.IsSimplified ? 0 : MathF.Min(Bevel, maxBevel);
        var minFaceWidth = GetMinFaceWidth(mesh);

        // four vertices for each face; GetVertex finds them
        Span<int> vertices = stackalloc int[6 * 4];
        for (var face = 0; face < 6; face++)
        {
            var axis = face / 2;
            var faceWidth = MathF.Min(Size[(axis + 1) % 3], Size[(axis + 2) % 3]);
            if (faceWidth >= minFaceWidth)
                AddFace(mesh, axis, GetSign(face % 2), bevel, vertices.Slice(face * 4, 4));
        }

        if (bevel > 0)
        {
            AddEdges(mesh, vertices, firstAxis: 0, secondAxis: 1);
            AddEdges(mesh, vertices, firstAxis: 0, secondAxis: 2);
            AddEdges(mesh, vertices, firstAxis: 1, secondAxis: 2);
            AddCorners(mesh, vertices);
        }
    }

    /// <summary>Returns the width below which faces are left out: those of a board, a sign or a window, because they can't be seen from far away.</summary>
    float GetMinFaceWidth(MeshBuilder mesh)
    {
        if (!mesh.IsSimplified)
            return 0;

        var secondLongestSide = MathF.Max(MathF.Min(Size.X, Size.Y), MathF.Min(MathF.Max(Size.X, Size.Y), Size.Z));
        var isBroad = secondLongestSide > MinBroadWidth * mesh.ToleranceScaledToShape;
        return isBroad ? mesh.ToleranceScaledToShape : 0;
    }

    /// <summary>Adds a face without the rounded edges around it.</summary>
    /// <param name="axis">The axis to which the face is perpendicular: 0 for x, 1 for y, 2 for z.</param>
    /// <param name="side">-1 for the face at the lower end of the axis, 1 for the upper end.</param>
    /// <param name="vertices">Receives the indices of the four vertices.</param>
    void AddFace(MeshBuilder mesh, int axis, int side, float bevel, Span<int> vertices)
    {
        Span<Vector3> corners = stackalloc Vector3[4];
        for (var corner = 0; corner < 4; corner++)
            corners[corner] = GetFaceCorner(axis, side, corner, bevel);

        var outwards = Vector3.Zero;
        outwards[axis] = side;

        // the normal is at right angles to both diagonals; a face that the taper has shrunk to a line has none
        var normal = Vector3.Cross(corners[3] - corners[0], corners[2] - corners[1]);
        if (normal.LengthSquared() < 1e-12f)
            normal = outwards;
        else if (Vector3.Dot(normal, outwards) < 0)
            normal = -normal;
        normal = Vector3.Normalize(normal);

        for (var corner = 0; corner < 4; corner++)
            vertices[corner] = mesh.AddVertex(corners[corner], normal);
        mesh.AddQuad(vertices[0], vertices[1], vertices[3], vertices[2]);
    }

    /// <summary>Returns the position of a corner of a face, beside the rounded edges.</summary>
    Vector3 GetFaceCorner(int axis, int side, int corner, float bevel)
    {
        var half = Size / 2;
        var position = GetCornerSigns(axis, side, corner) * (half - new Vector3(bevel));
        position[axis] = side * half[axis];
        return ApplyTaperAndLean(position);
    }

    /// <summary>Adds the four rounded edges between the faces on two axes. They use the normals of these faces, so that the light changes gradually around the
    /// edge.</summary>
    static void AddEdges(MeshBuilder mesh, ReadOnlySpan<int> vertices, int firstAxis, int secondAxis)
    {
        // the edges run along the remaining axis
        var edgeAxis = 3 - firstAxis - secondAxis;
        for (var edge = 0; edge < 4; edge++)
        {
            var start = Vector3.Zero;
            start[firstAxis] = GetSign(edge % 2);
            start[secondAxis] = GetSign(edge / 2);
            start[edgeAxis] = -1;
            var end = start;
            end[edgeAxis] = 1;

            mesh.AddQuad(
                GetVertex(vertices, firstAxis, start), GetVertex(vertices, firstAxis, end),
                GetVertex(vertices, secondAxis, end), GetVertex(vertices, secondAxis, start));
        }
    }

    /// <summary>Adds the small triangles at the eight corners, where three rounded edges meet.</summary>
    static void AddCorners(MeshBuilder mesh, ReadOnlySpan<int> vertices)
    {
        for (var corner = 0; corner < 8; corner++)
        {
            var signs = new Vector3(GetSign(corner % 2), GetSign(corner / 2 % 2), GetSign(corner / 4));
            mesh.AddTriangle(GetVertex(vertices, 0, signs), GetVertex(vertices, 1, signs), GetVertex(vertices, 2, signs));
        }
    }

    /// <summary>Returns the index of the vertex that one face of the box has at a corner.</summary>
    /// <param name="axis">The axis to which the face is perpendicular: 0 for x, 1 for y, 2 for z.</param>
    /// <param name="signs">The position of the corner: -1 or 1 on each axis.</param>
    static int GetVertex(ReadOnlySpan<int> vertices, int axis, Vector3 signs)
    {
        var face = axis * 2 + GetBit(signs[axis]);
        var corner = GetBit(signs[(axis + 1) % 3]) + 2 * GetBit(signs[(axis + 2) % 3]);
        return vertices[face * 4 + corner];
    }

    /// <summary>Returns the position of a face's corner as -1 or 1 on each axis. This is the reverse of <see cref="GetVertex"/>.</summary>
    static Vector3 GetCornerSigns(int axis, int side, int corner)
    {
        var signs = Vector3.Zero;
        signs[axis] = side;
        signs[(axis + 1) % 3] = GetSign(corner % 2);
        signs[(axis + 2) % 3] = GetSign(corner / 2);
        return signs;
    }

    /// <summary>Converts 0 to -1, and 1 to 1.</summary>
    static int GetSign(int bit) => bit * 2 - 1;

    /// <summary>Converts -1 to 0, and 1 to 1.</summary>
    static int GetBit(float sign) => sign > 0 ? 1 : 0;

    /// <summary>Converts a point of a straight box around the origin to a point of this box, which stands on the origin.</summary>
    Vector3 ApplyTaperAndLean(Vector3 point)
    {
        // 0 at the bottom, 1 at the top
        var heightFraction = point.Y / Size.Y + 0.5f;
        return new Vector3(
            point.X * Maths.Lerp(1, Taper.X, heightFraction) + Lean.X * heightFraction,
            point.Y + Size.Y / 2,
            point.Z * Maths.Lerp(1, Taper.Y, heightFraction) + Lean.Y * heightFraction);
    }
}
