namespace Engine;

/// <summary>All items of a stage that share a mesh.</summary>
sealed class StageGroup(MeshData near, MeshData far)
{
    public MeshData Near => near;

    /// <summary>The same with fewer triangles.</summary>
    public MeshData Far => far;

    /// <summary>Square metres that it stands on.</summary>
    public float Ground { get; } = near.Bounds.IsEmpty ? 0 : near.Bounds.Size.X * near.Bounds.Size.Z;

    /// <summary>How many dirty spots there are on a metre.</summary>
    public float Spots { get; } = near.Bounds.IsEmpty ? 1 : 4.5f / MathF.Max(0.01f, near.Bounds.Size.Length());

    public List<StageItem> Items { get; } = [];
}
