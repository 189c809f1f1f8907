namespace Vantor.GalleryGrid;

/// <summary>The grid cells of one shelf, platform or pedestal, by column (X) and row (Z).</summary>
public class GridMatrix
{
    readonly Dictionary<(int X, int Z), GridCell> cells = [];

    public GridCell? this[int x, int z] => cells.GetValueOrDefault((x, z));

    public void Add(int x, int z, GridCell cell) => cells[(x, z)] = cell;
}

/// <summary>The grid cells of all shelves, platforms and pedestals in a room. Each has separate cells, even if one lies above another.</summary>
public class GridSpaces
{
    public readonly Dictionary<SpaceGridObject, GridMatrix> matrices = [];

    /// <summary>Returns the cells of a shelf, platform or pedestal. At first there are none.</summary>
    public GridMatrix GetCells(SpaceGridObject space)
    {
        if (!matrices.TryGetValue(space, out var cells))
        {
            cells = new();
            matrices[space] = cells;
        }

        return cells;
    }
}
