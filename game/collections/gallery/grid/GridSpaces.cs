namespace Vantor.GalleryGrid;

/// <summary>The cells of one space, by column (X) and row (Z).</summary>
public class GridMatrix
{
    readonly Dictionary<(int X, int Z), GridCell> cells = [];

    public GridCell? this[int x, int z] => cells.GetValueOrDefault((x, z));

    public void Add(int x, int z, GridCell cell) => cells[(x, z)] = cell;
}

/// <summary>The cells of all spaces in a room. Each space has its own cells, even if another space lies above it.</summary>
public class GridSpaces
{
    public readonly Dictionary<SpaceGridObject, GridMatrix> matrices = [];
}
