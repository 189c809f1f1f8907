namespace Engine;

/// <summary>All items of a stage that share a mesh.</summary>
sealed class StageGroup(MeshData near, MeshData far)
{
    // square metres that no room covers
    const float Land = 10_000;

    public MeshData Near => near;

    /// <summary>The same with fewer triangles.</summary>
    public MeshData Far => far;

    /// <summary>Its place in the picture: what hides others comes before them. Things come before the rooms that hold them, and land last, the highest first.</summary>
    public float Order { get; } = near.Bounds is { IsEmpty: false, Size: var size } ? size.X * size.Z is < Land and var ground ? ground : 2 * Land - near.Bounds.Max.Y : 0;

    /// <summary>How many dirty spots there are on a metre.</summary>
    public float Spots { get; } = near.Bounds.IsEmpty ? 1 : 4.5f / MathF.Max(0.01f, near.Bounds.Size.Length());

    public List<StageItem> Items { get; } = [];
}
