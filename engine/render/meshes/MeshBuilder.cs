namespace Engine;

/// <summary>Builds a mesh from shapes. Each shape adds its triangles in its own coordinates, which <see cref="ShapeToMesh"/> converts.</summary>
sealed class MeshBuilder
{
    readonly List<Vertex> vertices = [];
    readonly List<ushort> indices = [];
    readonly List<SolidBox> solidBoxes = [];
    Matrix4x4 shapeToMesh = Matrix4x4.Identity;
    Matrix4x4 normalMatrix = Matrix4x4.Identity;
    Box3 bounds = Box3.Empty;

    // where the shape that is being added begins in the lists above
    int firstShapeVertex, firstShapeIndex, firstShapeSolidBox;

    /// <summary>How much the mesh may differ from the exact shapes, because it is only seen from far away. 0 keeps all details.</summary>
    public float SimplificationToleranceMetres { get; init; }

    /// <summary>True if the mesh leaves out what can't be seen from far away: bevels, undersides, and some sides of round shapes.</summary>
    public bool IsSimplified => SimplificationToleranceMetres > 0;

    /// <summary>True if the object never turns upside down. A coarse mesh then leaves out its undersides.</summary>
    public bool CanOmitUndersides { get; init; } = true;

    /// <summary>The <see cref="SimplificationToleranceMetres"/> in the coordinates of the shape that is being added.</summary>
    public float ToleranceScaledToShape => SimplificationToleranceMetres / new Vector3(shapeToMesh.M11, shapeToMesh.M12, shapeToMesh.M13).Length();

    public byte ColourIndex { get; set; }
    public byte WindSwayCentimetres { get; set; }
    public sbyte WalkSwingStrength { get; set; }
    public byte SwingPivotHeightIn2CmSteps { get; set; }

    /// <summary>The matrix that converts the coordinates of the next shapes to those of the mesh.</summary>
    public Matrix4x4 ShapeToMesh
    {
        get => shapeToMesh;
        set
        {
            shapeToMesh = value;
            normalMatrix = Matrix4x4.Invert(value, out var inverse) ? Matrix4x4.Transpose(inverse) : Matrix4x4.Identity;
        }
    }

    /// <summary>Returns how many sides a round shape gets. Seen from far away, a thin shape needs only a few sides.</summary>
    /// <param name="sides">The number of sides with all details.</param>
    public int GetSideCount(int sides, float radius)
    {
        if (!IsSimplified)
            return sides;

        // five eighths of all sides, but not fewer than 6
        var reducedSides = Math.Min(sides, Math.Max(6, sides * 5 / 8));
        return Math.Min(reducedSides, GetSideCountForTolerance(radius));
    }

    /// <summary>Returns the number of sides with which the middle of each side differs from the exact circle by the tolerance.</summary>
    int GetSideCountForTolerance(float radius) => (int)MathF.Ceiling(MathF.PI * MathF.Sqrt(radius / (2 * ToleranceScaledToShape)));

    /// <summary>Adds a corner in the coordinates of the shape, and returns its index.</summary>
    public int AddVertex(Vector3 position, Vector3 normal)
    {
        if (vertices.Count == ushort.MaxValue)
            throw new ModelException("it has more than 65,535 corners");

        var meshPosition = Vector3.Transform(position, shapeToMesh);
        bounds = bounds.Include(meshPosition);

        var meshNormal = Vector3.TransformNormal(normal, normalMatrix);
        var length = meshNormal.Length();
        return AddToList(meshPosition, length > 0 ? meshNormal / length : Vector3.UnitY);
    }

    /// <summary>Adds a corner at the position of an existing one, but with another normal.</summary>
    public int AddVertexCopy(int corner, Vector3 normal)
    {
        var meshNormal = Vector3.Normalize(Vector3.TransformNormal(normal, normalMatrix));
        return AddToList(vertices[corner].Position, meshNormal);
    }

    int AddToList(Vector3 meshPosition, Vector3 meshNormal)
    {
        vertices.Add(new Vertex(meshPosition, meshNormal, ColourIndex, WindSwayCentimetres, WalkSwingStrength, SwingPivotHeightIn2CmSteps));
        return vertices.Count - 1;
    }

    /// <summary>The position of a corner in the mesh.</summary>
    public Vector3 this[int corner] => vertices[corner].Position;

    /// <summary>Adds a triangle. The order of its corners doesn't matter: it faces the same way as their normals.</summary>
    public void AddTriangle(int a, int b, int c)
    {
        var first = vertices[a];
        var second = vertices[b];
        var third = vertices[c];

        // leaves out a triangle that is only a line or a point
        var facing = Vector3.Cross(second.Position - first.Position, third.Position - first.Position);
        if (facing.LengthSquared() < 1e-14f)
            return;

        var facesBackwards = Vector3.Dot(facing, first.Normal + second.Normal + third.Normal) < 0;
        if (facesBackwards)
            (b, c) = (c, b);
        indices.Add((ushort)a);
        indices.Add((ushort)b);
        indices.Add((ushort)c);
    }

    /// <summary>Adds a quadrilateral. Its corners must be given in their order around it.</summary>
    public void AddQuad(int a, int b, int c, int d)
    {
        AddTriangle(a, b, c);
        AddTriangle(a, c, d);
    }

    /// <summary>The number of corners of all triangles.</summary>
    public int IndexCount => indices.Count;

    /// <summary>Registers a box as solid, so that triangles of other shapes inside it can be left out. The box's own triangles begin at
    /// <paramref name="firstIndex"/>.</summary>
    public void AddSolidBox(in BoxShape box, int firstIndex)
    {
        if (!Matrix4x4.Invert(shapeToMesh, out var meshToBox))
            return;

        // the box is as wide as its bottom or its top, and can lean to either side
        var halfWidth = box.Size.X * MathF.Max(1, box.Taper.X) / 2 + MathF.Abs(box.Lean.X);
        var halfDepth = box.Size.Z * MathF.Max(1, box.Taper.Y) / 2 + MathF.Abs(box.Lean.Y);
        var boxBounds = new Box3(new(-halfWidth, 0, -halfDepth), new(halfWidth, box.Size.Y, halfDepth));
        solidBoxes.Add(new SolidBox(box, meshToBox, boxBounds.Transform(shapeToMesh), firstIndex, indices.Count));
    }

    /// <summary>Ends a shape. Removes it from a coarse mesh if it is too small to be seen.</summary>
    public void EndShape()
    {
        if (IsSimplified && IsShapeTooSmall())
        {
            vertices.RemoveRange(firstShapeVertex, vertices.Count - firstShapeVertex);
            indices.RemoveRange(firstShapeIndex, indices.Count - firstShapeIndex);
            solidBoxes.RemoveRange(firstShapeSolidBox, solidBoxes.Count - firstShapeSolidBox);
        }

        firstShapeVertex = vertices.Count;
        firstShapeIndex = indices.Count;
        firstShapeSolidBox = solidBoxes.Count;
    }

    bool IsShapeTooSmall()
    {
        var shapeBounds = Box3.Empty;
        for (var index = firstShapeVertex; index < vertices.Count; index++)
            shapeBounds = shapeBounds.Include(vertices[index].Position);
        return !shapeBounds.IsEmpty && shapeBounds.Size.Length() < 2 * SimplificationToleranceMetres;
    }

    /// <summary>Builds the mesh from all triangles that can be seen, and from their corners.</summary>
    public MeshData Build()
    {
        if (vertices.Count == 0)
            return MeshData.Empty;

        var keptIndices = new List<ushort>(indices.Count);
        var keptVertices = new List<Vertex>(vertices.Count);

        // the index of each vertex in the list of kept ones
        const int NotKept = -1;
        var newIndices = new int[vertices.Count];
        Array.Fill(newIndices, NotKept);

        // Begins with the triangles that were added last, because these are mostly in front. When they are drawn first, the graphics card can skip what they
        // hide.
        for (var firstCorner = indices.Count - 3; firstCorner >= 0; firstCorner -= 3)
            if (!IsHidden(firstCorner))
                for (var corner = firstCorner; corner < firstCorner + 3; corner++)
                    keptIndices.Add(KeepVertex(indices[corner]));

        return new MeshData([.. keptVertices], [.. keptIndices], bounds);

        // returns the new index of a vertex
        ushort KeepVertex(int vertex)
        {
            if (newIndices[vertex] == NotKept)
            {
                newIndices[vertex] = keptVertices.Count;
                keptVertices.Add(vertices[vertex]);
            }

            return (ushort)newIndices[vertex];
        }
    }

    /// <summary>Returns true if a triangle can't be seen, because it is an underside or lies inside a solid box.</summary>
    /// <param name="firstCorner">The place of the triangle's first corner in the list of indices.</param>
    bool IsHidden(int firstCorner)
    {
        var a = vertices[indices[firstCorner]].Position;
        var b = vertices[indices[firstCorner + 1]].Position;
        var c = vertices[indices[firstCorner + 2]].Position;
        if (IsSimplified && CanOmitUndersides && IsUnderside(a, b, c))
            return true;

        foreach (var solidBox in solidBoxes)
        {
            var belongsToBox = firstCorner >= solidBox.FirstIndex && firstCorner < solidBox.EndIndex;
            if (!belongsToBox && solidBox.Contains(a) && solidBox.Contains(b) && solidBox.Contains(c))
                return true;
        }

        return false;
    }

    /// <summary>Returns true if a triangle faces the ground.</summary>
    static bool IsUnderside(Vector3 a, Vector3 b, Vector3 c)
    {
        var facing = Vector3.Cross(b - a, c - a);
        return facing.Y < -0.8f * facing.Length();
    }
}
