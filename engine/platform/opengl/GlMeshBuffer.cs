namespace Engine.Platform;

/// <summary>The meshes on the graphics card, all in one vertex buffer and one index buffer. A mesh is uploaded when it is first drawn.</summary>
sealed unsafe class GlMeshBuffer
{
    // a mesh may be removed if it wasn't visible the last 1000 times that a 3D scene was drawn
    const int MaxUnseenDraws = 1000;

    const int MinVertices = 1 << 17, MinIndices = 1 << 18;

    readonly Dictionary<MeshData, UploadedMesh> uploadedMeshes = new(ReferenceEqualityComparer.Instance);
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
    public UploadedMesh this[MeshData mesh] => uploadedMeshes[mesh];

    /// <summary>Uploads the meshes that aren't in the buffers yet. Call this before they are drawn.</summary>
    public void UploadMissing(List<MeshInstanceRange> ranges)
    {
        var missingVertexCount = 0;
        var missingIndexCount = 0;
        foreach (var range in ranges)
            if (uploadedMeshes.TryGetValue(range.Mesh, out var uploadedMesh))
                uploadedMesh.LastVisibleDraw = DrawCount;
            else
            {
                missingVertexCount += range.Mesh.Vertices.Length;
                missingIndexCount += range.Mesh.Indices.Length;
            }

        if (missingVertexCount == 0)
            return;

        var hasSpace = vertexCount + missingVertexCount <= vertexCapacity && indexCount + missingIndexCount <= indexCapacity;
        if (!hasSpace)
            RebuildBuffers(missingVertexCount, missingIndexCount, MaxUnseenDraws);
        foreach (var range in ranges)
            if (!uploadedMeshes.ContainsKey(range.Mesh))
            {
                var uploadedMesh = new UploadedMesh { LastVisibleDraw = DrawCount };
                uploadedMeshes.Add(range.Mesh, uploadedMesh);
                Append(range.Mesh, uploadedMesh);
            }
    }

    /// <summary>Removes all meshes that weren't visible the last two times that a 3D scene was drawn.</summary>
    public void RemoveUnseen() => RebuildBuffers(addedVertexCount: 0, addedIndexCount: 0, maxUnseenDraws: 1);

    /// <summary>Removes meshes that haven't been visible for a long time, and moves all others to new buffers. These also have space for the meshes that are
    /// added next.</summary>
    /// <param name="maxUnseenDraws">A mesh is removed if a 3D scene was drawn more often than this since the mesh was last visible.</param>
    void RebuildBuffers(int addedVertexCount, int addedIndexCount, int maxUnseenDraws)
    {
        foreach (var (mesh, uploadedMesh) in uploadedMeshes)
        {
            var unseenDraws = DrawCount - uploadedMesh.LastVisibleDraw;
            if (unseenDraws > maxUnseenDraws)
                uploadedMeshes.Remove(mesh);
        }

        // leaves a quarter more space than is needed now
        var neededVertices = addedVertexCount + uploadedMeshes.Keys.Sum(static mesh => mesh.Vertices.Length);
        var neededIndices = addedIndexCount + uploadedMeshes.Keys.Sum(static mesh => mesh.Indices.Length);
        vertexCapacity = Math.Max(MinVertices, neededVertices * 5 / 4);
        indexCapacity = Math.Max(MinIndices, neededIndices * 5 / 4);

        DeleteBuffer(VertexBufferId);
        DeleteBuffer(IndexBufferId);
        CreateBuffers();
        foreach (var (mesh, uploadedMesh) in uploadedMeshes)
            Append(mesh, uploadedMesh);
    }

    static void DeleteBuffer(int buffer) => Gl.DeleteBuffers(1, &buffer);

    /// <summary>Uploads a mesh behind those that are already in the buffers.</summary>
    /// <param name="uploadedMesh">Receives the position of the mesh in the buffers.</param>
    void Append(MeshData mesh, UploadedMesh uploadedMesh)
    {
        uploadedMesh.FirstVertex = vertexCount;
        uploadedMesh.FirstIndex = indexCount;
        uploadedMesh.IndexCount = mesh.Indices.Length;
        vertexCount += mesh.Vertices.Length;
        indexCount += mesh.Indices.Length;
        Upload(mesh, uploadedMesh.FirstVertex, uploadedMesh.FirstIndex);
    }

    /// <summary>Creates empty buffers with the current capacity.</summary>
    void CreateBuffers()
    {
        VertexBufferId = GlObjects.CreateBuffer();
        IndexBufferId = GlObjects.CreateBuffer();
        vertexCount = 0;
        indexCount = 0;
        BufferVersion++;

        Gl.BindBuffer(Gl.ArrayBuffer, VertexBufferId);
        Gl.BufferData(Gl.ArrayBuffer, (nint)vertexCapacity * sizeof(Vertex), null, Gl.StaticDraw);
        // the index buffer is bound as an array buffer, because binding it as an element buffer would change the current vertex array
        Gl.BindBuffer(Gl.ArrayBuffer, IndexBufferId);
        Gl.BufferData(Gl.ArrayBuffer, (nint)indexCapacity * sizeof(ushort), null, Gl.StaticDraw);
    }

    void Upload(MeshData mesh, int firstVertex, int firstIndex)
    {
        Gl.BindBuffer(Gl.ArrayBuffer, VertexBufferId);
        fixed (Vertex* start = mesh.Vertices)
            Gl.BufferSubData(Gl.ArrayBuffer, (nint)firstVertex * sizeof(Vertex), (nint)mesh.Vertices.Length * sizeof(Vertex), start);

        Gl.BindBuffer(Gl.ArrayBuffer, IndexBufferId);
        fixed (ushort* start = mesh.Indices)
            Gl.BufferSubData(Gl.ArrayBuffer, (nint)firstIndex * sizeof(ushort), (nint)mesh.Indices.Length * sizeof(ushort), start);
    }

    /// <summary>The position of a mesh in the buffers.</summary>
    public sealed class UploadedMesh
    {
        public int FirstVertex, FirstIndex, IndexCount;

        /// <summary>The <see cref="DrawCount"/> when the mesh was last visible.</summary>
        internal int LastVisibleDraw;
    }
}
