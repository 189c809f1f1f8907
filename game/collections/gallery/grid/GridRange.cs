namespace Vantor.GalleryGrid;

/// <summary>The cells of the placement grid that a box covers. Cells are counted from the room's position, but the height is a position in the world.</summary>
public readonly struct GridRange
{
    public const float CellSize = 0.25f, HalfCell = CellSize / 2;

    /// <summary>The height of the box's lower side in the world, in metres.</summary>
    public readonly float y;
    public readonly int minCellX, minCellZ, maxCellX, maxCellZ;

    /// <summary>Finds the cells that a box covers.</summary>
    /// <param name="parent">The room to which the cells are relative.</param>
    public GridRange(in Box3 box, SceneObject parent)
    {
        // unlike the cells, the height isn't relative to the room
        y = box.Min.Y;

        var min = box.Min - parent.Position;
        var max = box.Max - parent.Position;
        minCellX = FindCellThatBeginsAt(min.X);
        minCellZ = FindCellThatBeginsAt(min.Z);
        maxCellX = FindCellThatEndsAt(max.X);
        maxCellZ = FindCellThatEndsAt(max.Z);
    }

    /// <summary>Returns the number of the cell that begins nearest to an edge. Cell 0 begins half a cell before the room's position.</summary>
    static int FindCellThatBeginsAt(float edge) => (int)MathF.Round(edge / CellSize + 0.5f);

    /// <summary>Returns the number of the cell that ends nearest to an edge. Cell 0 ends half a cell after the room's position.</summary>
    static int FindCellThatEndsAt(float edge) => (int)MathF.Round(edge / CellSize - 0.5f);

    /// <summary>The X coordinate at the centre of the first column of cells, in metres.</summary>
    public float minRealCenterX => minCellX * CellSize;
    public float minRealCenterZ => minCellZ * CellSize;
    public float maxRealCenterX => maxCellX * CellSize;
    public float maxRealCenterZ => maxCellZ * CellSize;

    /// <summary>The X coordinate at the outer edge of the first column of cells, in metres.</summary>
    public float minRealBoundX => minRealCenterX - HalfCell;
    public float minRealBoundZ => minRealCenterZ - HalfCell;
    public float maxRealBoundX => maxRealCenterX + HalfCell;
    public float maxRealBoundZ => maxRealCenterZ + HalfCell;

    /// <summary>The width of all covered cells together (along X), in metres.</summary>
    public float Width => maxRealBoundX - minRealBoundX;

    /// <summary>The depth of all covered cells together (along Z), in metres.</summary>
    public float Depth => maxRealBoundZ - minRealBoundZ;

    /// <summary>The X coordinate in the middle of all covered cells, in metres.</summary>
    public float MiddleX => (minRealBoundX + maxRealBoundX) / 2;
    public float MiddleZ => (minRealBoundZ + maxRealBoundZ) / 2;

    /// <summary>Returns the coordinate of the nearest cell's centre.</summary>
    public static float RoundToGrid(float value) => MathF.Round(value / CellSize) * CellSize;

    public static Vector3 RoundToGrid(Vector3 position) => new(RoundToGrid(position.X), position.Y, RoundToGrid(position.Z));
}
