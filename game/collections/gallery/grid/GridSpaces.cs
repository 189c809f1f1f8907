namespace Vantor.GalleryGrid;

/// <summary>The cells of one space by their place from west to east, then from back to front.</summary>
public class GridMatrix
{
    readonly Dictionary<(int X, int Z), GridCell> cells = [];

    public GridCell? this[int x, int z] => cells.GetValueOrDefault((x, z));

    public void Add(int x, int z, GridCell cell) => cells[(x, z)] = cell;
}

/// <summary>The cells of all spaces of a room; each space has its own, even where two lie above each other.</summary>
public class GridSpaces
{
    public readonly Dictionary<SpaceGridObject, GridMatrix> matrices = [];
}
