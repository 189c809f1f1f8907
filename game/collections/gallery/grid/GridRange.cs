namespace Vantor.GalleryGrid;

/// <summary>The cells of the placement grid that a box covers. All but the height is measured from the room's own place.</summary>
public readonly struct GridRange
{
    public const float CellSize = 0.25f, HalfCell = CellSize / 2;

    /// <summary>Height of the box's lower side in the world.</summary>
    public readonly float y;
    public readonly int minCellX, minCellZ, maxCellX, maxCellZ;

    /// <param name="parent">The room.</param>
    public GridRange(in Box3 box, SceneObject parent)
    {
        var (min, max) = (box.Min - parent.Position, box.Max - parent.Position);
        y = box.Min.Y;
        minCellX = (int)MathF.Round(min.X / CellSize + 0.5f);
        minCellZ = (int)MathF.Round(min.Z / CellSize + 0.5f);
        maxCellX = (int)MathF.Round(max.X / CellSize - 0.5f);
        maxCellZ = (int)MathF.Round(max.Z / CellSize - 0.5f);
    }

    /// <summary>The middles of the outer cells.</summary>
    public float minRealCenterX => minCellX * CellSize;
    public float minRealCenterZ => minCellZ * CellSize;
    public float maxRealCenterX => maxCellX * CellSize;
    public float maxRealCenterZ => maxCellZ * CellSize;

    /// <summary>The outer edges of the outer cells.</summary>
    public float minRealBoundX => minRealCenterX - HalfCell;
    public float minRealBoundZ => minRealCenterZ - HalfCell;
    public float maxRealBoundX => maxRealCenterX + HalfCell;
    public float maxRealBoundZ => maxRealCenterZ + HalfCell;

    /// <summary>The middle of the nearest cell.</summary>
    public static float RoundToGrid(float value) => MathF.Round(value / CellSize) * CellSize;

    public static Vector3 RoundToGrid(Vector3 place) => new(RoundToGrid(place.X), place.Y, RoundToGrid(place.Z));
}
