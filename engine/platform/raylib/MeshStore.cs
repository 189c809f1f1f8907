namespace Engine.Platform;

/// <summary>All meshes on the graphics card, one behind the other in two buffers; each is brought there when it is first drawn.</summary>
sealed unsafe class MeshStore
{
    public readonly record struct Entry(int FirstVertex, int FirstIndex, int IndexCount);

    readonly Dictionary<MeshData, Entry> entries = new(ReferenceEqualityComparer.Instance);
    int vertexRoom = 1 << 17, indexRoom = 1 << 18;
    int vertexCount, indexCount;

    public int Vertices { get; private set; }
    public int Indices { get; private set; }

    /// <summary>Grows when the buffers were replaced: what points to them has to look again.</summary>
    public int Version { get; private set; }

    public MeshStore() => Renew();

    public Entry Find(MeshData mesh)
    {
        if (entries.TryGetValue(mesh, out var entry))
            return entry;
        if (vertexCount + mesh.Vertices.Length > vertexRoom || indexCount + mesh.Indices.Length > indexRoom)
            Grow(mesh);
        entry = new Entry(vertexCount, indexCount, mesh.Indices.Length);
        entries[mesh] = entry;
        vertexCount += mesh.Vertices.Length;
        indexCount += mesh.Indices.Length;
        Upload(mesh, entry);
        return entry;
    }

    void Grow(MeshData next)
    {
        while (vertexCount + next.Vertices.Length > vertexRoom)
            vertexRoom *= 2;
        while (indexCount + next.Indices.Length > indexRoom)
            indexRoom *= 2;
        var (vertices, indices) = (Vertices, Indices);
        Gl.DeleteBuffers(1, &vertices);
        Gl.DeleteBuffers(1, &indices);
        Renew();
        foreach (var (mesh, entry) in entries)
            Upload(mesh, entry);
    }

    void Renew()
    {
        int vertices, indices;
        Gl.GenBuffers(1, &vertices);
        Gl.GenBuffers(1, &indices);
        (Vertices, Indices) = (vertices, indices);
        Gl.BindBuffer(Gl.ArrayBuffer, vertices);
        Gl.BufferData(Gl.ArrayBuffer, (nint)vertexRoom * sizeof(Vertex), null, Gl.StaticDraw);
        // as plain data: the element binding belongs to whatever vertex array is bound now
        Gl.BindBuffer(Gl.ArrayBuffer, indices);
        Gl.BufferData(Gl.ArrayBuffer, (nint)indexRoom * 2, null, Gl.StaticDraw);
        Version++;
    }

    void Upload(MeshData mesh, in Entry entry)
    {
        Gl.BindBuffer(Gl.ArrayBuffer, Vertices);
        fixed (Vertex* start = mesh.Vertices)
            Gl.BufferSubData(Gl.ArrayBuffer, (nint)entry.FirstVertex * sizeof(Vertex), (nint)mesh.Vertices.Length * sizeof(Vertex), start);
        Gl.BindBuffer(Gl.ArrayBuffer, Indices);
        fixed (ushort* start = mesh.Indices)
            Gl.BufferSubData(Gl.ArrayBuffer, (nint)entry.FirstIndex * 2, (nint)mesh.Indices.Length * 2, start);
    }
}
