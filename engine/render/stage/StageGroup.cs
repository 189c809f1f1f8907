namespace Engine;

/// <summary>All items of a stage that share a mesh.</summary>
sealed class StageGroup(in MeshLevels meshes)
{
    // square metres that no room covers
    const float Land = 10_000;

    public MeshLevels Meshes { get; } = meshes;

    public Box3 Bounds => Meshes.Full.Bounds;

    /// <summary>Its place in the picture: what hides others comes before them. Things come before the rooms that hold them, and land last, the highest first.</summary>
    public float Order { get; } = meshes.Full.Bounds is { IsEmpty: false, Size: var size } ? size.X * size.Z is < Land and var ground ? ground : 2 * Land - meshes.Full.Bounds.Max.Y : 0;

    /// <summary>How many dirty spots there are on a metre.</summary>
    public float Spots { get; } = meshes.Full.Bounds.IsEmpty ? 1 : 4.5f / MathF.Max(0.01f, meshes.Full.Bounds.Size.Length());

    public List<StageItem> Items { get; } = [];
}
