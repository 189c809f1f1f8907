namespace Vantor.GalleryGrid;

/// <summary>
/// Knows which grid cells the items of a room cover, and marks them while the room is edited: green under the selected item, red under items that overlap.
/// </summary>
public class GridDrawer : Component
{
    const string ValidTile = "grid_valid", InvalidTile = "grid_invalid", Dash = "grid_dash";
    const float OutlineHeight = 0.01f;

    /// <summary>The parent of all cells and dashed lines of the placement grid.</summary>
    public SceneObject gridHolder = null!;

    readonly Dictionary<ItemGridObject, List<GridCell>> itemCells = [];
    readonly GridSpaces gridSpaces = new();
    readonly HashSet<GridCell> allInvalidCells = [];

    public bool IsGridValid() => allInvalidCells.Count == 0;

    public void SetGridEnabled(bool isEnabled) => gridHolder.SetActive(isEnabled);

    public void SpawnGridForSpace(SpaceGridObject space)
    {
        if (!gridSpaces.matrices.TryGetValue(space, out var matrix))
            gridSpaces.matrices[space] = matrix = new();
        var range = space.gridRange;
        var height = range.y - space.parent.Position.Y;
        for (var x = range.minCellX; x <= range.maxCellX; x++)
            for (var z = range.minCellZ; z <= range.maxCellZ; z++)
                matrix.Add(x, z, new GridCell(gridHolder, new(x * GridRange.CellSize, height, z * GridRange.CellSize)));
        SpawnDashedGrid(range, height + OutlineHeight);
    }

    /// <summary>Draws a dashed line around a shelf, platform or pedestal on which items can stand.</summary>
    void SpawnDashedGrid(in GridRange range, float height)
    {
        var middle = new Vector3((range.minRealBoundX + range.maxRealBoundX) / 2, height, (range.minRealBoundZ + range.maxRealBoundZ) / 2);
        var size = new Vector2(range.maxRealBoundX - range.minRealBoundX, range.maxRealBoundZ - range.minRealBoundZ);
        Line(new(0, 0, -size.Y / 2), 0, size.X);
        Line(new(0, 0, size.Y / 2), 0, size.X);
        Line(new(-size.X / 2, 0, 0), 90, size.Y);
        Line(new(size.X / 2, 0, 0), 90, size.Y);

        void Line(Vector3 offset, float angle, float length) =>
            new SceneObject("outline", gridHolder) { LocalPosition = middle + offset, LocalEulerAngles = new(0, angle, 0), LocalScale = new(length, 1, 1) }
                .Add<ModelView>(static view =>
                {
                    view.ModelName = Dash;
                    view.CastsShadow = false;
                });
    }

    /// <summary>Updates which cells an item covers, and repaints all cells that this affects.</summary>
    public void UpdateGrid(ItemGridObject item, SpaceGridObject? space, bool deletedItem, bool deselectedItem)
    {
        HashSet<GridCell> toUpdate = [], invalid = [];
        if (!itemCells.TryGetValue(item, out var covered))
            itemCells[item] = covered = [];
        foreach (var cell in covered)
        {
            cell.items.Remove(item);
            AddRelatedCells(toUpdate, cell);
        }

        covered.Clear();
        if (deletedItem)
            itemCells.Remove(item);
        else
            foreach (var cell in GetGridCellsForItem(item, space))
            {
                cell.items.Add(item);
                covered.Add(cell);
            }

        foreach (var cell in covered)
            AddRelatedCells(toUpdate, cell);
        foreach (var cell in toUpdate)
            if (CheckCellCollision(cell))
                AddRelatedCells(invalid, cell);
            else
            {
                cell.ShowTile(deselectedItem || !covered.Contains(cell) ? null : ValidTile);
                allInvalidCells.Remove(cell);
            }

        foreach (var cell in invalid)
        {
            cell.ShowTile(InvalidTile);
            allInvalidCells.Add(cell);
        }
    }

    public void DeselectItem(ItemGridObject item, SpaceGridObject? space) => UpdateGrid(item, space, deletedItem: false, deselectedItem: true);

    public void DeleteItem(ItemGridObject item) => UpdateGrid(item, null, deletedItem: true, deselectedItem: false);

    /// <summary>Adds a cell to the set. If items cover this cell, also adds all other cells that these items cover.</summary>
    public void AddRelatedCells(HashSet<GridCell> cells, GridCell cell)
    {
        cells.Add(cell);
        foreach (var item in cell.items)
            if (itemCells.TryGetValue(item, out var covered))
                cells.UnionWith(covered);
    }

    public List<GridCell> GetGridCellsForItem(ItemGridObject item, SpaceGridObject? space)
    {
        List<GridCell> cells = [];
        if (space is null || !gridSpaces.matrices.TryGetValue(space, out var matrix))
            return cells;

        var range = item.gridRange;
        for (var x = range.minCellX; x <= range.maxCellX; x++)
            for (var z = range.minCellZ; z <= range.maxCellZ; z++)
                if (matrix[x, z] is { } cell)
                    cells.Add(cell);
        return cells;
    }

    /// <summary>
    /// Returns true if several items cover the cell and the player has moved at least one of them. Items that already overlapped in the saved room are
    /// accepted.
    /// </summary>
    public static bool CheckCellCollision(GridCell cell) => cell.items.Count > 1 && cell.items.Exists(static item => item.hasChanges);

    public GridCell? GetCellAtPosition(SpaceGridObject space, Vector3 worldPosition)
    {
        var cellPosition = (worldPosition - space.parent.Position) / GridRange.CellSize;
        return gridSpaces.matrices.GetValueOrDefault(space)?[(int)MathF.Round(cellPosition.X), (int)MathF.Round(cellPosition.Z)];
    }

    public List<ItemGridObject>? GetItemsAtPosition(SpaceGridObject space, Vector3 worldPosition) => GetCellAtPosition(space, worldPosition)?.items;
}
