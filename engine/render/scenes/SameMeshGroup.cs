namespace Engine;

/// <summary>All objects on a 3D scene that share a mesh.</summary>
sealed class SameMeshGroup(in MeshDetailLevels meshes)
{
    // the area in square metres from which a mesh counts as land, because no room is that large
    const float LandArea = 10_000;

    public MeshDetailLevels DetailLevels { get; } = meshes;

    public Box3 Bounds => DetailLevels.Full.Bounds;

    /// <summary>The position in the drawing order. Objects that hide others come first: small objects before rooms, rooms before land, and high land before low
    /// land.</summary>
    public float DrawOrder { get; } = meshes.Full.Bounds is { IsEmpty: false, Size: var size }
        ? size.X * size.Z is < LandArea and var ground ? ground : 2 * LandArea - meshes.Full.Bounds.Max.Y : 0;

    /// <summary>The density of dirty spots, per metre. Every model has about the same number of them, however large it is.</summary>
    public float DirtSpotsPerMetre { get; } = meshes.Full.Bounds.IsEmpty ? 1 : 4.5f / MathF.Max(0.01f, meshes.Full.Bounds.Size.Length());

    public List<SceneMesh> SceneMeshes { get; } = [];
}
