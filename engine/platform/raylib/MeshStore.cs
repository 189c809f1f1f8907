namespace Engine.Platform;

/// <summary>The meshes on the graphics card, one behind the other in two buffers; each is brought there when it is first drawn.</summary>
sealed unsafe class MeshStore
{
    // pictures in which a mesh wasn't seen before another may take its room
    const int Patience = 1000;

    const int LeastVertices = 1 << 17, LeastIndices = 1 << 18;

    public sealed class Entry
    {
        public int FirstVertex, FirstIndex, IndexCount;
        internal int SeenIn;
    }

    readonly Dictionary<MeshData, Entry> entries = new(ReferenceEqualityComparer.Instance);
    int vertexRoom = LeastVertices, indexRoom = LeastIndices;
    int vertexCount, indexCount;

    /// <summary>Counts the pictures that were drawn.</summary>
    public int Picture { get; set; }

    public int Vertices { get; private set; }
    public int Indices { get; private set; }

    /// <summary>Grows when the buffers were replaced: what points to them has to look again.</summary>
    public int Version { get; private set; }

    public MeshStore() => Renew();

    /// <summary>Where a mesh lies that was brought over.</summary>
    public Entry this[MeshData mesh] => entries[mesh];

    /// <summary>Brings over those meshes that are new.</summary>
    public void Add(List<StageRange> ranges)
    {
        var (vertices, indices) = (0, 0);
        foreach (var (mesh, _, _) in ranges)
            if (entries.TryGetValue(mesh, out var entry))
                entry.SeenIn = Picture;
            else
                (vertices, indices) = (vertices + mesh.Vertices.Length, indices + mesh.Indices.Length);
        if (vertices == 0)
            return;
        if (vertexCount + vertices > vertexRoom || indexCount + indices > indexRoom)
            MakeRoom(vertices, indices);
        foreach (var (mesh, _, _) in ranges)
            if (!entries.ContainsKey(mesh))
                Append(mesh, entries[mesh] = new Entry { SeenIn = Picture });
    }

    /// <summary>Keeps what is seen now.</summary>
    public void ForgetUnseen() => MakeRoom(0, 0, patience: 1);

    /// <summary>What wasn't seen for long goes; the buffers become as large as what remains and what comes, and a quarter larger.</summary>
    void MakeRoom(int vertices, int indices, int patience = Patience)
    {
        foreach (var (mesh, entry) in entries)
            if (Picture - entry.SeenIn > patience)
                entries.Remove(mesh);
            else
                (vertices, indices) = (vertices + mesh.Vertices.Length, indices + mesh.Indices.Length);
        (vertexRoom, indexRoom) = (Math.Max(LeastVertices, vertices * 5 / 4), Math.Max(LeastIndices, indices * 5 / 4));
        var (oldVertices, oldIndices) = (Vertices, Indices);
        Gl.DeleteBuffers(1, &oldVertices);
        Gl.DeleteBuffers(1, &oldIndices);
        Renew();
        vertexCount = indexCount = 0;
        foreach (var (mesh, entry) in entries)
            Append(mesh, entry);
    }

    void Append(MeshData mesh, Entry entry)
    {
        entry.FirstVertex = vertexCount;
        entry.FirstIndex = indexCount;
        entry.IndexCount = mesh.Indices.Length;
        vertexCount += mesh.Vertices.Length;
        indexCount += mesh.Indices.Length;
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

    void Upload(MeshData mesh, Entry entry)
    {
        Gl.BindBuffer(Gl.ArrayBuffer, Vertices);
        fixed (Vertex* start = mesh.Vertices)
            Gl.BufferSubData(Gl.ArrayBuffer, (nint)entry.FirstVertex * sizeof(Vertex), (nint)mesh.Vertices.Length * sizeof(Vertex), start);
        Gl.BindBuffer(Gl.ArrayBuffer, Indices);
        fixed (ushort* start = mesh.Indices)
            Gl.BufferSubData(Gl.ArrayBuffer, (nint)entry.FirstIndex * 2, (nint)mesh.Indices.Length * 2, start);
    }
}
