namespace Engine;

/// <summary>All objects on a 3D scene that share a mesh.</summary>
sealed class SameMeshGroup(in MeshDetailLevels detailLevels)
{
    // the area in square metres from which a mesh counts as land, because no room is that large
    const float MinLandArea = 10_000;

    // about how many dirty spots there are along a model, however large it is
    public const float DirtSpotsPerModel = 4.5f;

    public MeshDetailLevels DetailLevels { get; } = detailLevels;

    public Box3 Bounds => DetailLevels.Full.Bounds;

    /// <summary>The position in the drawing order. Objects that hide others come first, because hidden pixels cost nothing: small objects before rooms, rooms
    /// before land, and high land before low land.</summary>
    public float DrawOrder { get; } = GetDrawOrder(detailLevels.Full.Bounds);

    public float DirtSpotsPerMetre { get; } = GetDirtSpotsPerMetre(detailLevels.Full.Bounds);

    public List<SceneMesh> SceneMeshes { get; } = [];

    /// <summary>Returns a mesh's position in the drawing order. Small meshes come first, then larger ones, then high land, and low land comes last.</summary>
    static float GetDrawOrder(in Box3 bounds)
    {
        if (bounds.IsEmpty)
            return 0;

        var groundArea = bounds.Size.X * bounds.Size.Z;
        var isLand = groundArea >= MinLandArea;
        if (!isLand)
            return groundArea;

        // greater than the area of any other mesh
        const float landOrder = 2 * MinLandArea;
        var height = bounds.Max.Y;
        return landOrder - height;
    }

    static float GetDirtSpotsPerMetre(in Box3 bounds) => bounds.IsEmpty ? 1 : DirtSpotsPerModel / MathF.Max(0.01f, bounds.Size.Length());
}
