namespace Engine;

/// <summary>A box that stands on its origin, with rounded edges. Its top can be narrower (taper) or moved aside (lean), which makes roofs and ramps.</summary>
/// <param name="Taper">The width and depth of the top, as multiples of the size.</param>
/// <param name="Lean">How far the top is moved along x and z.</param>
readonly record struct BoxShape(Vector3 Size, float Bevel, Vector2 Taper, Vector2 Lean)
{
    // a box with a smaller largest face keeps all its faces, even when it is far away; a multiple of the mesh's tolerance
    const float MinWidthOfLargestFace = 3;

    const int FaceCount = 6, VerticesPerFace = 4;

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

        // lets the mesh leave out what is inside the box
        mesh.AddSolidBox(this, firstIndex);
    }

    void AddUpperSideOnly(MeshBuilder mesh)
    {
        var toRight = new Vector3(Size.X / 2, 0, 0);
        var toFront = new Vector3(0, 0, Size.Z / 2);
        var backLeft = mesh.AddVertex(-toRight - toFront, Vector3.UnitY);
        var backRight = mesh.AddVertex(toRight - toFront, Vector3.UnitY);
        var frontRight = mesh.AddVertex(toRight + toFront, Vector3.UnitY);
        var frontLeft = mesh.AddVertex(toFront - toRight, Vector3.UnitY);
        mesh.AddQuad(backLeft, backRight, frontRight, frontLeft);
    }

    void AddSurface(MeshBuilder mesh)
    {
        // between two rounded edges, a tenth of the shortest side stays flat
        var maxBevel = MathF.Min(Size.X / 2, MathF.Min(Size.Y / 2, Size.Z / 2)) * 0.9f;
        var bevel = mesh.IsSimplified ? 0 : MathF.Min(Bevel, maxBevel);
        var minFaceWidth = GetMinFaceWidth(mesh);

        Span<int> vertices = stackalloc int[FaceCount * VerticesPerFace];
        for (var axis = 0; axis < 3; axis++)
        {
            // the two faces on this axis extend along the other two axes
            var faceWidth = MathF.Min(Size[(axis + 1) % 3], Size[(axis + 2) % 3]);
            if (faceWidth < minFaceWidth)
                continue;

            AddFace(mesh, axis, side: -1, bevel, vertices.Slice(GetFirstVertex(axis, side: -1), VerticesPerFace));
            AddFace(mesh, axis, side: 1, bevel, vertices.Slice(GetFirstVertex(axis, side: 1), VerticesPerFace));
        }

        if (bevel > 0)
            AddRoundedEdges(mesh, vertices);
    }

    /// <summary>Returns the width below which faces are left out. In a mesh for distant objects, boards, signs and windows lose their narrow faces. Thin sticks
    /// keep all faces, because they have only narrow ones.</summary>
    float GetMinFaceWidth(MeshBuilder mesh)
    {
        if (!mesh.IsSimplified)
            return 0;

        // the largest face lies between the two longest sides, so its width is the shorter one of them
        Span<float> sides = [Size.X, Size.Y, Size.Z];
        sides.Sort();
        var widthOfLargestFace = sides[1];

        var tolerance = mesh.ToleranceScaledToShape;
        var isStick = widthOfLargestFace <= MinWidthOfLargestFace * tolerance;
        return isStick ? 0 : tolerance;
    }

    /// <summary>Adds a face without the rounded edges around it.</summary>
    /// <param name="axis">The axis to which the face is perpendicular: 0 for x, 1 for y, 2 for z.</param>
    /// <param name="side">-1 for the face at the lower end of the axis, 1 for the upper end.</param>
    /// <param name="vertices">Receives the indices of the four vertices.</param>
    void AddFace(MeshBuilder mesh, int axis, int side, float bevel, Span<int> vertices)
    {
        Span<Vector3> corners = stackalloc Vector3[VerticesPerFace];
        for (var corner = 0; corner < VerticesPerFace; corner++)
            corners[corner] = GetFaceCorner(axis, side, corner, bevel);

        var normal = GetFaceNormal(corners, axis, side);
        for (var corner = 0; corner < VerticesPerFace; corner++)
            vertices[corner] = mesh.AddVertex(corners[corner], normal);

        // corner 3 is opposite corner 0
        mesh.AddQuad(vertices[0], vertices[1], vertices[3], vertices[2]);
    }

    /// <summary>Returns the outward direction at right angles to a face.</summary>
    static Vector3 GetFaceNormal(ReadOnlySpan<Vector3> corners, int axis, int side)
    {
        var outwards = Vector3.Zero;
        outwards[axis] = side;

        // at right angles to both diagonals; a face that the taper has shrunk to a line has no such direction
        var normal = Vector3.Cross(corners[3] - corners[0], corners[2] - corners[1]);
        if (normal.LengthSquared() < 1e-12f)
            normal = outwards;
        else if (Vector3.Dot(normal, outwards) < 0)
            normal = -normal;
        return Vector3.Normalize(normal);
    }

    /// <summary>Returns the position of a corner of a face, beside the rounded edges.</summary>
    Vector3 GetFaceCorner(int axis, int side, int corner, float bevel)
    {
        var half = Size / 2;
        var position = GetCornerSigns(axis, side, corner) * (half - new Vector3(bevel));
        position[axis] = side * half[axis];
        return ApplyTaperAndLean(position);
    }

    static void AddRoundedEdges(MeshBuilder mesh, ReadOnlySpan<int> vertices)
    {
        AddEdgesAlongAxis(mesh, vertices, edgeAxis: 2, firstFaceAxis: 0, secondFaceAxis: 1);
        AddEdgesAlongAxis(mesh, vertices, edgeAxis: 1, firstFaceAxis: 0, secondFaceAxis: 2);
        AddEdgesAlongAxis(mesh, vertices, edgeAxis: 0, firstFaceAxis: 1, secondFaceAxis: 2);
        AddCorners(mesh, vertices);
    }

    /// <summary>Adds the four rounded edges that run along one axis. The faces beside them are perpendicular to the two other axes.</summary>
    static void AddEdgesAlongAxis(MeshBuilder mesh, ReadOnlySpan<int> vertices, int edgeAxis, int firstFaceAxis, int secondFaceAxis)
    {
        for (var secondSide = -1; secondSide <= 1; secondSide += 2)
            for (var firstSide = -1; firstSide <= 1; firstSide += 2)
            {
                // the corners of the box at both ends of the edge, as -1 or 1 on each axis
                var startCorner = Vector3.Zero;
                startCorner[firstFaceAxis] = firstSide;
                startCorner[secondFaceAxis] = secondSide;
                startCorner[edgeAxis] = -1;
                var endCorner = startCorner;
                endCorner[edgeAxis] = 1;

                // connects the vertices of both faces
                mesh.AddQuad(
                    GetVertex(vertices, firstFaceAxis, startCorner), GetVertex(vertices, firstFaceAxis, endCorner),
                    GetVertex(vertices, secondFaceAxis, endCorner), GetVertex(vertices, secondFaceAxis, startCorner));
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
        var corner = GetBit(signs[(axis + 1) % 3]) + 2 * GetBit(signs[(axis + 2) % 3]);
        return vertices[GetFirstVertex(axis, signs[axis]) + corner];
    }

    /// <summary>Returns the place of a face's first vertex in the list of all vertices.</summary>
    static int GetFirstVertex(int axis, float side) => (axis * 2 + GetBit(side)) * VerticesPerFace;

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
        var widthFactor = Maths.Lerp(1, Taper.X, heightFraction);
        var depthFactor = Maths.Lerp(1, Taper.Y, heightFraction);
        return new Vector3(
            point.X * widthFactor + Lean.X * heightFraction,
            point.Y + Size.Y / 2,
            point.Z * depthFactor + Lean.Y * heightFraction);
    }
}
