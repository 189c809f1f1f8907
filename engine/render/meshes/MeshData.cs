namespace Engine;

/// <summary>Triangles in memory, ready to be drawn.</summary>
public sealed record MeshData(Vertex[] Vertices, ushort[] Indices, Box3 Bounds)
{
    public static readonly MeshData Empty = new([], [], Box3.Empty);

    public int TriangleCount => Indices.Length / 3;
}
