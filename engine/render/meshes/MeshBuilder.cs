using System.Numerics;

namespace Engine;

/// <summary>Collects the triangles of one mesh; shapes add to it in coordinates of their own.</summary>
sealed class MeshBuilder
{
    readonly List<Vertex> vertices = [];
    readonly List<ushort> indices = [];
    Matrix4x4 place = Matrix4x4.Identity;
    Matrix4x4 turn = Matrix4x4.Identity;
    Box3 bounds = Box3.Empty;

    /// <summary>Leaves out what can't be seen from far away: bevels, and half of the sides of round things.</summary>
    public bool IsCoarse { get; init; }

    public byte Slot { get; set; }
    public byte Sway { get; set; }

    /// <summary>From the coordinates of the shapes that follow to those of the mesh.</summary>
    public Matrix4x4 Place
    {
        get => place;
        set
        {
            place = value;
            turn = Matrix4x4.Invert(value, out var inverse) ? Matrix4x4.Transpose(inverse) : Matrix4x4.Identity;
        }
    }

    public int Add(Vector3 position, Vector3 normal)
    {
        if (vertices.Count == ushort.MaxValue)
            throw new ModelException("it has more than 65,535 corners");
        position = Vector3.Transform(position, place);
        normal = Vector3.TransformNormal(normal, turn);
        var length = normal.Length();
        bounds = bounds.Include(position);
        vertices.Add(new Vertex(position, length > 0 ? normal / length : Vector3.UnitY, Slot, Sway));
        return vertices.Count - 1;
    }

    /// <summary>Adds a corner at the place of another, with a normal of its own.</summary>
    public int AddAgain(int corner, Vector3 normal)
    {
        vertices.Add(new Vertex(vertices[corner].Position, Vector3.Normalize(Vector3.TransformNormal(normal, turn)), Slot, Sway));
        return vertices.Count - 1;
    }

    /// <summary>Where a corner lies in the mesh.</summary>
    public Vector3 this[int corner] => vertices[corner].Position;

    /// <summary>Adds a triangle, whichever way round: it faces where its corners' normals look.</summary>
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

    /// <summary>Adds a quad whose corners are named in their order around it.</summary>
    public void Quad(int a, int b, int c, int d)
    {
        Triangle(a, b, c);
        Triangle(a, c, d);
    }

    public MeshData Build() => vertices.Count == 0 ? MeshData.Empty : new MeshData([.. vertices], [.. indices], bounds);
}
