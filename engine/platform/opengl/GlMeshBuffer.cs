namespace Engine.Platform;

/// <summary>The meshes on the graphics card, all in one vertex buffer and one index buffer. A mesh is uploaded when it is first drawn.</summary>
sealed unsafe class GlMeshBuffer
{
    // a mesh may be removed if it wasn't visible the last 1000 times that a 3D scene was drawn
    const int MaxUnseenDraws = 1000;

    const int MinVertices = 1 << 17, MinIndices = 1 << 18;

    readonly Dictionary<MeshData, MeshBufferRange> uploadedMeshes = new(ReferenceEqualityComparer.Instance);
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
    public MeshBufferRange this[MeshData mesh] => uploadedMeshes[mesh];

    /// <summary>Uploads the meshes that aren't in the buffers yet. Call this before they are drawn.</summary>
    public void UploadMissing(List<MeshInstanceRange> ranges)
    {
        var newVertices = 0;
        var newIndices = 0;
        foreach (var range in ranges)
            if (uploadedMeshes.TryGetValue(range.Mesh, out var uploaded))
                uploaded.LastVisibleDraw = DrawCount;
            else
            {
                newVertices += range.Mesh.Vertices.Length;
                newIndices += range.Mesh.Indices.Length;
            }

        if (newVertices == 0)
            return;

        var hasSpace = vertexCount + newVertices <= vertexCapacity && indexCount + newIndices <= indexCapacity;
        if (!hasSpace)
            RebuildBuffers(newVertices, newIndices, MaxUnseenDraws);
        foreach (var range in ranges)
            if (!uploadedMeshes.ContainsKey(range.Mesh))
            {
                var newRange = new MeshBufferRange { LastVisibleDraw = DrawCount };
                uploadedMeshes.Add(range.Mesh, newRange);
                Append(range.Mesh, newRange);
            }
    }

    /// <summary>Removes all meshes that weren't visible the last two times that a 3D scene was drawn.</summary>
    public void RemoveUnseen() => RebuildBuffers(newVertices: 0, newIndices: 0, maxUnseenDraws: 1);

    /// <summary>Removes meshes that haven't been visible for a long time, and moves all others to new buffers. These have enough space for the new meshes,
    /// and a quarter more.</summary>
    /// <param name="maxUnseenDraws">A mesh is removed if a 3D scene was drawn more often than this since the mesh was last visible.</param>
    void RebuildBuffers(int newVertices, int newIndices, int maxUnseenDraws)
    {
        foreach (var (mesh, uploaded) in uploadedMeshes)
            if (DrawCount - uploaded.LastVisibleDraw > maxUnseenDraws)
                uploadedMeshes.Remove(mesh);

        var neededVertices = newVertices + uploadedMeshes.Keys.Sum(static mesh => mesh.Vertices.Length);
        var neededIndices = newIndices + uploadedMeshes.Keys.Sum(static mesh => mesh.Indices.Length);
        vertexCapacity = Math.Max(MinVertices, neededVertices * 5 / 4);
        indexCapacity = Math.Max(MinIndices, neededIndices * 5 / 4);

        DeleteBuffer(VertexBufferId);
        DeleteBuffer(IndexBufferId);
        CreateBuffers();
        foreach (var (mesh, uploaded) in uploadedMeshes)
            Append(mesh, uploaded);
    }

    static void DeleteBuffer(int buffer) => Gl.DeleteBuffers(1, &buffer);

    /// <summary>Uploads a mesh behind those that are already in the buffers, and stores its position there.</summary>
    void Append(MeshData mesh, MeshBufferRange range)
    {
        range.FirstVertex = vertexCount;
        range.FirstIndex = indexCount;
        range.IndexCount = mesh.Indices.Length;
        vertexCount += mesh.Vertices.Length;
        indexCount += mesh.Indices.Length;
        Upload(mesh, range);
    }

    /// <summary>Creates empty buffers with the current capacity.</summary>
    void CreateBuffers()
    {
        int vertices, indices;
        Gl.GenBuffers(1, &vertices);
        Gl.GenBuffers(1, &indices);
        VertexBufferId = vertices;
        IndexBufferId = indices;
        vertexCount = 0;
        indexCount = 0;
        BufferVersion++;

        Gl.BindBuffer(Gl.ArrayBuffer, VertexBufferId);
        Gl.BufferData(Gl.ArrayBuffer, (nint)vertexCapacity * sizeof(Vertex), null, Gl.StaticDraw);
        // the index buffer is bound as an array buffer, because binding it as an element buffer would change the current vertex array
        Gl.BindBuffer(Gl.ArrayBuffer, IndexBufferId);
        Gl.BufferData(Gl.ArrayBuffer, (nint)indexCapacity * sizeof(ushort), null, Gl.StaticDraw);
    }

    void Upload(MeshData mesh, MeshBufferRange range)
    {
        Gl.BindBuffer(Gl.ArrayBuffer, VertexBufferId);
        fixed (Vertex* start = mesh.Vertices)
            Gl.BufferSubData(Gl.ArrayBuffer, (nint)range.FirstVertex * sizeof(Vertex), (nint)mesh.Vertices.Length * sizeof(Vertex), start);

        Gl.BindBuffer(Gl.ArrayBuffer, IndexBufferId);
        fixed (ushort* start = mesh.Indices)
            Gl.BufferSubData(Gl.ArrayBuffer, (nint)range.FirstIndex * sizeof(ushort), (nint)mesh.Indices.Length * sizeof(ushort), start);
    }

    public sealed class MeshBufferRange
    {
        public int FirstVertex, FirstIndex, IndexCount;

        /// <summary>The <see cref="DrawCount"/> when the mesh was last visible.</summary>
        internal int LastVisibleDraw;
    }
}
