namespace Engine.Platform;

/// <summary>The meshes on the graphics card, all in one vertex buffer and one index buffer. A mesh is uploaded when it is first drawn.</summary>
sealed unsafe class GlMeshBuffer
{
    // a mesh may be removed if it wasn't visible the last 1000 times that a 3D scene was drawn
    const int MaxUnseenDraws = 1000;

    const int MinVertices = 1 << 17, MinIndices = 1 << 18;

    readonly Dictionary<MeshData, MeshBufferRange> locations = new(ReferenceEqualityComparer.Instance);
    int vertexCapacity = MinVertices, indexCapacity = MinIndices;
    int vertexCount, indexCount;

    /// <summary>The number of times that a 3D scene was drawn.</summary>
    public int DrawCount { get; set; }

    public int VertexBufferId { get; private set; }
    public int IndexBufferId { get; private set; }

    /// <summary>A number that increases when the buffers are replaced. Vertex arrays that use them must then be set up again.</summary>
    public int BufferVersion { get; private set; }

    public GlMeshBuffer() => CreateBuffers();

    /// <summary>The position of an uploaded mesh in the buffers.</summary>
    public MeshBufferRange this[MeshData mesh] => locations[mesh];

    /// <summary>Uploads the meshes that aren't in the buffers yet.</summary>
    public void UploadMissing(List<MeshInstanceRange> ranges)
    {
        var vertices = 0;
        var indices = 0;
        foreach (var (mesh, _, _) in ranges)
            if (locations.TryGetValue(mesh, out var entry))
                entry.LastSeen = DrawCount;
            else
            {
                vertices = vertices + mesh.Vertices.Length;
                indices = indices + mesh.Indices.Length;
            }
        if (vertices == 0)
            return;

        if (vertexCount + vertices > vertexCapacity || indexCount + indices > indexCapacity)
            RebuildBuffers(vertices, indices);
        foreach (var (mesh, _, _) in ranges)
            if (!locations.ContainsKey(mesh))
                Append(mesh, locations[mesh] = new MeshBufferRange { LastSeen = DrawCount });
    }

    /// <summary>Removes all meshes that weren't visible the last two times that a 3D scene was drawn.</summary>
    public void RemoveUnseen() => RebuildBuffers(0, 0, maxUnseenDraws: 1);

    /// <summary>Removes meshes that haven't been visible for a long time, and moves all others to new buffers. These have enough space for the new meshes,
    /// and a quarter more.</summary>
    void RebuildBuffers(int newVertices, int newIndices, int maxUnseenDraws = MaxUnseenDraws)
    {
        foreach (var (mesh, entry) in locations)
            if (DrawCount - entry.LastSeen > maxUnseenDraws)
                locations.Remove(mesh);
            else
            {
                newVertices = newVertices + mesh.Vertices.Length;
                newIndices = newIndices + mesh.Indices.Length;
            }
        (vertexCapacity, indexCapacity) = (Math.Max(MinVertices, newVertices * 5 / 4), Math.Max(MinIndices, newIndices * 5 / 4));
        var oldVertices = VertexBufferId;
        var oldIndices = IndexBufferId;
        Gl.DeleteBuffers(1, &oldVertices);
        Gl.DeleteBuffers(1, &oldIndices);
        CreateBuffers();
        vertexCount = indexCount = 0;
        foreach (var (mesh, entry) in locations)
            Append(mesh, entry);
    }

    void Append(MeshData mesh, MeshBufferRange entry)
    {
        entry.FirstVertex = vertexCount;
        entry.FirstIndex = indexCount;
        entry.IndexCount = mesh.Indices.Length;
        vertexCount += mesh.Vertices.Length;
        indexCount += mesh.Indices.Length;
        Upload(mesh, entry);
    }

    void CreateBuffers()
    {
        int vertices, indices;
        Gl.GenBuffers(1, &vertices);
        Gl.GenBuffers(1, &indices);
        VertexBufferId = vertices;
        IndexBufferId = indices;
        Gl.BindBuffer(Gl.ArrayBuffer, vertices);
        Gl.BufferData(Gl.ArrayBuffer, (nint)vertexCapacity * sizeof(Vertex), null, Gl.StaticDraw);

        // the index buffer is bound as an array buffer, because binding it as an element buffer would change the current vertex array
        Gl.BindBuffer(Gl.ArrayBuffer, indices);
        Gl.BufferData(Gl.ArrayBuffer, (nint)indexCapacity * 2, null, Gl.StaticDraw);
        BufferVersion++;
    }

    void Upload(MeshData mesh, MeshBufferRange entry)
    {
        Gl.BindBuffer(Gl.ArrayBuffer, VertexBufferId);
        fixed (Vertex* start = mesh.Vertices)
            Gl.BufferSubData(Gl.ArrayBuffer, (nint)entry.FirstVertex * sizeof(Vertex), (nint)mesh.Vertices.Length * sizeof(Vertex), start);
        Gl.BindBuffer(Gl.ArrayBuffer, IndexBufferId);
        fixed (ushort* start = mesh.Indices)
            Gl.BufferSubData(Gl.ArrayBuffer, (nint)entry.FirstIndex * 2, (nint)mesh.Indices.Length * 2, start);
    }

    public sealed class MeshBufferRange
    {
        public int FirstVertex, FirstIndex, IndexCount;
        internal int LastSeen;
    }
}
