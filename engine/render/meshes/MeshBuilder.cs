namespace Engine;

/// <summary>Builds a mesh from shapes. Each shape adds its triangles in its own coordinates, which <see cref="ShapeToMesh"/> converts.</summary>
sealed class MeshBuilder
{
    readonly List<Vertex> vertices = [];
    readonly List<ushort> indices = [];
    readonly List<SolidBox> solids = [];
    Matrix4x4 shapeToMesh = Matrix4x4.Identity;
    Matrix4x4 normalMatrix = Matrix4x4.Identity;
    Box3 bounds = Box3.Empty;
    int firstShapeVertex, firstShapeIndex, firstShapeSolid;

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
    public int GetSideCount(int sides, float radius) =>
        IsSimplified ? Math.Min(Math.Min(sides, Math.Max(6, sides * 5 / 8)),
            (int)MathF.Ceiling(MathF.PI * MathF.Sqrt(radius / (2 * ToleranceScaledToShape)))) : sides;

    public int AddVertex(Vector3 position, Vector3 normal)
    {
        if (vertices.Count == ushort.MaxValue)
            throw new ModelException("it has more than 65,535 corners");
        position = Vector3.Transform(position, shapeToMesh);
        normal = Vector3.TransformNormal(normal, normalMatrix);
        var length = normal.Length();
        bounds = bounds.Include(position);
        vertices.Add(new Vertex(position, length > 0 ? normal / length : Vector3.UnitY,
            ColourIndex, WindSwayCentimetres, WalkSwingStrength, SwingPivotHeightIn2CmSteps));
        return vertices.Count - 1;
    }

    /// <summary>Adds a corner at the position of an existing one, but with another normal.</summary>
    public int AddVertexCopy(int corner, Vector3 normal)
    {
        vertices.Add(new Vertex(vertices[corner].Position,
            Vector3.Normalize(Vector3.TransformNormal(normal, normalMatrix)), ColourIndex, WindSwayCentimetres, WalkSwingStrength, SwingPivotHeightIn2CmSteps));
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
        var facing = Vector3.Cross(second.Position - first.Position, third.Position - first.Position);
        if (facing.LengthSquared() < 1e-14f)
            return;

        if (Vector3.Dot(facing, first.Normal + second.Normal + third.Normal) < 0)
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

    public int IndexCount => indices.Count;

    /// <summary>Registers a box as solid, so that triangles of other shapes inside it can be left out. The box's own triangles begin at
    /// <paramref name="firstIndex"/>.</summary>
    public void AddSolidBox(in BoxShape box, int firstIndex)
    {
        if (!Matrix4x4.Invert(shapeToMesh, out var fromMesh))
            return;

        var half = new Vector3(box.Size.X * MathF.Max(1, box.Taper.X) / 2 + MathF.Abs(box.Lean.X), 0,
            box.Size.Z * MathF.Max(1, box.Taper.Y) / 2 + MathF.Abs(box.Lean.Y));
        var boxBounds = new Box3(-half, half with { Y = box.Size.Y });
        solids.Add(new SolidBox(box, fromMesh, boxBounds.Transform(shapeToMesh), firstIndex, indices.Count));
    }

    /// <summary>Ends a shape. Removes it from a coarse mesh if it is too small to be seen.</summary>
    public void EndShape()
    {
        if (IsSimplified)
        {
            var box = Box3.Empty;
            for (var index = firstShapeVertex; index < vertices.Count; index++)
                box = box.Include(vertices[index].Position);
            if (!box.IsEmpty && box.Size.Length() < 2 * SimplificationToleranceMetres)
            {
                vertices.RemoveRange(firstShapeVertex, vertices.Count - firstShapeVertex);
                indices.RemoveRange(firstShapeIndex, indices.Count - firstShapeIndex);
                solids.RemoveRange(firstShapeSolid, solids.Count - firstShapeSolid);
            }
        }

        firstShapeVertex = vertices.Count;
        firstShapeIndex = indices.Count;
        firstShapeSolid = solids.Count;
    }

    public MeshData Build()
    {
        if (vertices.Count == 0)
            return MeshData.Empty;

        var keptIndices = new List<ushort>(indices.Count);
        var keptVertices = new List<Vertex>(vertices.Count);
        var numbers = new int[vertices.Count];

        // Begins with the triangles that were added last, because these are mostly in front. When they are drawn first, the graphics card can skip what they
        // hide.
        for (var index = indices.Count - 3; index >= 0; index -= 3)
        {
            if (IsHidden(index))
                continue;
            for (var corner = index; corner < index + 3; corner++)
            {
                ref var number = ref numbers[indices[corner]];
                if (number == 0)
                {
                    keptVertices.Add(vertices[indices[corner]]);
                    number = keptVertices.Count;
                }

                keptIndices.Add((ushort)(number - 1));
            }
        }

        return new MeshData([.. keptVertices], [.. keptIndices], bounds);
    }

    bool IsHidden(int index)
    {
        var a = vertices[indices[index]].Position;
        var b = vertices[indices[index + 1]].Position;
        var c = vertices[indices[index + 2]].Position;
        if (IsSimplified && CanOmitUndersides)
        {
            var facing = Vector3.Cross(b - a, c - a);
            if (facing.Y < -0.8f * facing.Length())
                return true;
        }

        foreach (var solid in solids)
            if ((index < solid.FirstIndex || index >= solid.EndIndex) && solid.Contains(a) && solid.Contains(b) && solid.Contains(c))
                return true;
        return false;
    }
}
