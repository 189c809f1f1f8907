namespace Engine;

/// <summary>Builds a mesh from shapes. Each shape adds its triangles in its own coordinates, which <see cref="Place"/> converts.</summary>
sealed class MeshBuilder
{
    readonly List<Vertex> vertices = [];
    readonly List<ushort> indices = [];
    readonly List<SolidBox> solids = [];
    Matrix4x4 place = Matrix4x4.Identity;
    Matrix4x4 turn = Matrix4x4.Identity;
    Box3 bounds = Box3.Empty;
    int shapeVertex, shapeIndex, shapeSolid;

    /// <summary>How much the mesh may differ from the exact shapes, because it is only seen from far away. 0 keeps all details.</summary>
    public float Tolerance { get; init; }

    /// <summary>True if the mesh leaves out what can't be seen from far away: bevels, undersides, and some sides of round shapes.</summary>
    public bool IsCoarse => Tolerance > 0;

    /// <summary>True if the object never turns upside down. A coarse mesh then leaves out its undersides.</summary>
    public bool StaysUpright { get; init; } = true;

    /// <summary>The <see cref="Tolerance"/> in the coordinates of the shape that is being added.</summary>
    public float ShapeTolerance => Tolerance / new Vector3(place.M11, place.M12, place.M13).Length();

    public byte Slot { get; set; }
    public byte Sway { get; set; }
    public sbyte Swing { get; set; }
    public byte Pivot { get; set; }

    /// <summary>The matrix that converts the coordinates of the next shapes to those of the mesh.</summary>
    public Matrix4x4 Place
    {
        get => place;
        set
        {
            place = value;
            turn = Matrix4x4.Invert(value, out var inverse) ? Matrix4x4.Transpose(inverse) : Matrix4x4.Identity;
        }
    }

    /// <summary>Returns how many sides a round shape gets. Seen from far away, a thin one needs only a few.</summary>
    public int CountSides(int sides, float radius) =>
        IsCoarse ? Math.Min(Math.Min(sides, Math.Max(6, sides * 5 / 8)), (int)MathF.Ceiling(MathF.PI * MathF.Sqrt(radius / (2 * ShapeTolerance)))) : sides;

    public int Add(Vector3 position, Vector3 normal)
    {
        if (vertices.Count == ushort.MaxValue)
            throw new ModelException("it has more than 65,535 corners");
        position = Vector3.Transform(position, place);
        normal = Vector3.TransformNormal(normal, turn);
        var length = normal.Length();
        bounds = bounds.Include(position);
        vertices.Add(new Vertex(position, length > 0 ? normal / length : Vector3.UnitY, Slot, Sway, Swing, Pivot));
        return vertices.Count - 1;
    }

    /// <summary>Adds a corner at the position of an existing one, but with another normal.</summary>
    public int AddCopy(int corner, Vector3 normal)
    {
        vertices.Add(new Vertex(vertices[corner].Position, Vector3.Normalize(Vector3.TransformNormal(normal, turn)), Slot, Sway, Swing, Pivot));
        return vertices.Count - 1;
    }

    /// <summary>The position of a corner in the mesh.</summary>
    public Vector3 this[int corner] => vertices[corner].Position;

    /// <summary>Adds a triangle. The order of its corners doesn't matter: it faces the same way as their normals.</summary>
    public void Triangle(int a, int b, int c)
    {
        var (first, second, third) = (vertices[a], vertices[b], vertices[c]);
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
    public void Quad(int a, int b, int c, int d)
    {
        Triangle(a, b, c);
        Triangle(a, c, d);
    }

    public int IndexCount => indices.Count;

    /// <summary>Registers a box as solid, so that triangles inside it can be left out. Its own triangles begin at <paramref name="firstIndex"/>.</summary>
    public void AddSolid(in BoxShape box, int firstIndex)
    {
        if (!Matrix4x4.Invert(place, out var fromMesh))
            return;
        var half = new Vector3(box.Size.X * MathF.Max(1, box.Taper.X) / 2 + MathF.Abs(box.Lean.X), 0,
            box.Size.Z * MathF.Max(1, box.Taper.Y) / 2 + MathF.Abs(box.Lean.Y));
        var boxBounds = new Box3(-half, half with { Y = box.Size.Y });
        solids.Add(new SolidBox(box, fromMesh, boxBounds.Transform(place), firstIndex, indices.Count));
    }

    /// <summary>Ends a shape. Removes it from a coarse mesh if it is too small to be seen.</summary>
    public void EndShape()
    {
        if (IsCoarse)
        {
            var box = Box3.Empty;
            for (var index = shapeVertex; index < vertices.Count; index++)
                box = box.Include(vertices[index].Position);
            if (!box.IsEmpty && box.Size.Length() < 2 * Tolerance)
            {
                vertices.RemoveRange(shapeVertex, vertices.Count - shapeVertex);
                indices.RemoveRange(shapeIndex, indices.Count - shapeIndex);
                solids.RemoveRange(shapeSolid, solids.Count - shapeSolid);
            }
        }
        (shapeVertex, shapeIndex, shapeSolid) = (vertices.Count, indices.Count, solids.Count);
    }

    public MeshData Build()
    {
        if (vertices.Count == 0)
            return MeshData.Empty;
        var keptIndices = new List<ushort>(indices.Count);
        var keptVertices = new List<Vertex>(vertices.Count);
        var numbers = new int[vertices.Count];
        // Begins with the last triangles, which are mostly in front. If they are drawn first, the parts that they hide needn't be drawn.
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
        var (a, b, c) = (vertices[indices[index]].Position, vertices[indices[index + 1]].Position, vertices[indices[index + 2]].Position);
        if (IsCoarse && StaysUpright)
        {
            var facing = Vector3.Cross(b - a, c - a);
            if (facing.Y < -0.8f * facing.Length())
                return true;
        }
        foreach (var solid in solids)
            if ((index < solid.FirstIndex || index >= solid.EndIndex) && solid.Holds(a) && solid.Holds(b) && solid.Holds(c))
                return true;
        return false;
    }
}
