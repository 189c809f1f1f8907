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

    /// <summary>For each item, the cells that it covers.</summary>
    readonly Dictionary<ItemGridObject, List<GridCell>> itemCells = [];
    readonly GridSpaces gridSpaces = new();

    /// <summary>All cells that are marked red.</summary>
    readonly HashSet<GridCell> allInvalidCells = [];

    public bool IsGridValid() => allInvalidCells.Count == 0;

    public void SetGridEnabled(bool isEnabled) => gridHolder.SetActive(isEnabled);

    /// <summary>Creates the grid cells of a shelf, platform or pedestal, and a dashed line around it.</summary>
    public void SpawnGridForSpace(SpaceGridObject space)
    {
        var cells = gridSpaces.GetCells(space);
        var range = space.gridRange;
        var heightInRoom = space.SurfaceHeight - space.parent.Position.Y;
        for (var x = range.minCellX; x <= range.maxCellX; x++)
            for (var z = range.minCellZ; z <= range.maxCellZ; z++)
            {
                var positionInRoom = new Vector3(x * GridRange.CellSize, heightInRoom, z * GridRange.CellSize);
                cells.Add(x, z, new GridCell(gridHolder, positionInRoom));
            }

        SpawnDashedGrid(range, heightInRoom + OutlineHeight);
    }

    /// <summary>Draws a dashed line around a shelf, platform or pedestal on which items can stand.</summary>
    void SpawnDashedGrid(in GridRange range, float height)
    {
        var middle = new Vector3(range.MiddleX, height, range.MiddleZ);
        var toRight = new Vector3(range.Width / 2, 0, 0);
        var toFront = new Vector3(0, 0, range.Depth / 2);

        // the lines at the rear and at the front run from left to right, the other two from the rear to the front
        AddDashedLine(middle - toFront, degrees: 0, length: range.Width);
        AddDashedLine(middle + toFront, degrees: 0, length: range.Width);
        AddDashedLine(middle - toRight, degrees: 90, length: range.Depth);
        AddDashedLine(middle + toRight, degrees: 90, length: range.Depth);
    }

    void AddDashedLine(Vector3 middle, float degrees, float length)
    {
        var line = new SceneObject("outline", gridHolder) { LocalPosition = middle, LocalEulerAngles = new(0, degrees, 0), LocalScale = new(length, 1, 1) };
        line.Add<ModelView>(static view =>
        {
            view.ModelName = Dash;
            view.CastsShadow = false;
        });
    }

    /// <summary>Updates which cells an item covers, and repaints all cells that this affects.</summary>
    /// <param name="deletedItem">True if the item is removed from the room.</param>
    /// <param name="deselectedItem">True if the item isn't selected any more, so that its cells aren't marked green.</param>
    public void UpdateGrid(ItemGridObject item, SpaceGridObject? space, bool deletedItem, bool deselectedItem)
    {
        HashSet<GridCell> affectedCells = [];
        RemoveFromCells(item, affectedCells);

        List<GridCell> coveredCells = [];
        if (!deletedItem)
        {
            coveredCells = GetGridCellsForItem(item, space);
            AddToCells(item, coveredCells, affectedCells);
        }

        List<GridCell> selectedCells = deselectedItem ? [] : coveredCells;
        PaintCells(affectedCells, selectedCells);
    }

    /// <summary>Takes an item from all cells that it covered, and adds the cells whose colour may change to the set.</summary>
    void RemoveFromCells(ItemGridObject item, HashSet<GridCell> affectedCells)
    {
        if (!itemCells.Remove(item, out var previousCells))
            return;

        foreach (var cell in previousCells)
        {
            cell.items.Remove(item);

            // other items in this cell don't overlap with this one any more, so all their cells are repainted
            AddRelatedCells(affectedCells, cell);
        }
    }

    /// <summary>Adds an item to the cells that it covers now, and adds the cells whose colour may change to the set.</summary>
    void AddToCells(ItemGridObject item, List<GridCell> coveredCells, HashSet<GridCell> affectedCells)
    {
        itemCells[item] = coveredCells;
        foreach (var cell in coveredCells)
            cell.items.Add(item);
        foreach (var cell in coveredCells)
            AddRelatedCells(affectedCells, cell);
    }

    /// <summary>Marks all cells of overlapping items red, and the other cells under the selected item green.</summary>
    void PaintCells(HashSet<GridCell> cells, List<GridCell> selectedCells)
    {
        HashSet<GridCell> cellsOfOverlappingItems = [];
        foreach (var cell in cells)
        {
            var isOverlap = CheckCellCollision(cell);
            if (isOverlap)
            {
                // also adds the cells that only one of the overlapping items covers
                AddRelatedCells(cellsOfOverlappingItems, cell);
                continue;
            }

            var isSelected = selectedCells.Contains(cell);
            cell.ShowTile(isSelected ? ValidTile : null);
            allInvalidCells.Remove(cell);
        }

        foreach (var cell in cellsOfOverlappingItems)
        {
            cell.ShowTile(InvalidTile);
            allInvalidCells.Add(cell);
        }
    }

    /// <summary>Marks the cells under the selected item. Called again each time the item has moved.</summary>
    public void MarkSelectedItem(ItemGridObject item, SpaceGridObject? space) => UpdateGrid(item, space, deletedItem: false, deselectedItem: false);

    public void DeselectItem(ItemGridObject item, SpaceGridObject? space) => UpdateGrid(item, space, deletedItem: false, deselectedItem: true);

    /// <summary>Notes which cells an item covers that isn't selected. They get no colour.</summary>
    public void NoteCoveredCells(ItemGridObject item, SpaceGridObject space) => DeselectItem(item, space);

    public void DeleteItem(ItemGridObject item) => UpdateGrid(item, space: null, deletedItem: true, deselectedItem: false);

    /// <summary>Adds a cell to the set. If items cover this cell, also adds all other cells that these items cover.</summary>
    public void AddRelatedCells(HashSet<GridCell> cells, GridCell cell)
    {
        cells.Add(cell);
        foreach (var item in cell.items)
            if (itemCells.TryGetValue(item, out var covered))
                cells.UnionWith(covered);
    }

    /// <summary>Returns the cells of a shelf, platform or pedestal that an item covers.</summary>
    public List<GridCell> GetGridCellsForItem(ItemGridObject item, SpaceGridObject? space)
    {
        List<GridCell> cells = [];
        if (space is null || !gridSpaces.matrices.TryGetValue(space, out var matrix))
            return cells;

        var range = item.gridRange;
        for (var x = range.minCellX; x <= range.maxCellX; x++)
            for (var z = range.minCellZ; z <= range.maxCellZ; z++)
            {
                // an item may extend beyond the edge, where there are no cells
                if (matrix[x, z] is { } cell)
                    cells.Add(cell);
            }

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
        var x = (int)MathF.Round(cellPosition.X);
        var z = (int)MathF.Round(cellPosition.Z);
        return gridSpaces.matrices.GetValueOrDefault(space)?[x, z];
    }

    public List<ItemGridObject>? GetItemsAtPosition(SpaceGridObject space, Vector3 worldPosition) => GetCellAtPosition(space, worldPosition)?.items;
}
