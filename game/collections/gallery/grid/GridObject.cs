namespace Vantor.GalleryGrid;

/// <summary>An object on the placement grid of a room: an item, or a space on which items can stand.</summary>
public abstract class GridObject(SceneObject transform, BoxCollider collider, SceneObject parent)
{
    public readonly BoxCollider collider = collider;

    /// <summary>The scene object whose position is changed when the item or the space is moved.</summary>
    public SceneObject transform { get; protected init; } = transform;

    /// <summary>The scene object of the gallery room. Positions on the grid are relative to the room.</summary>
    public readonly SceneObject parent = parent;

    public GridRange gridRange { get; protected set; }

    /// <summary>The size in metres. The width and depth are rounded up to the edges of the covered cells.</summary>
    public Vector3 gridSize { get; private set; }

    /// <summary>The distance in metres from the object's position to the middle of the leftmost column of grid cells that the object covers.</summary>
    public float leftSize { get; private set; }

    /// <summary>The distance in metres from the object's position to the middle of the rightmost column of grid cells that the object covers.</summary>
    public float rightSize { get; private set; }

    /// <summary>The distance in metres from the object's position to the middle of the frontmost row of grid cells that the object covers.</summary>
    public float upSize { get; private set; }

    /// <summary>The distance in metres from the object's position to the middle of the rearmost row of grid cells that the object covers.</summary>
    public float downSize { get; private set; }

    public virtual void UpdateGridRange() => gridRange = new(GetGridBounds(), parent);

    /// <summary>Returns the collider's box, widened to the outer edges of the covered cells.</summary>
    public Box3 GetGridBounds()
    {
        var box = collider.WorldBounds;
        var firstCellCentre = GridRange.RoundToGrid(box.Min - parent.Position) + parent.Position;
        var lastCellCentre = GridRange.RoundToGrid(box.Max - parent.Position) + parent.Position;
        var halfCell = new Vector3(GridRange.HalfCell, 0, GridRange.HalfCell);
        return new(firstCellCentre - halfCell, lastCellCentre + halfCell);
    }

    /// <summary>Calculates the sizes of the object again, after it was turned.</summary>
    public void CacheSizes()
    {
        UpdateGridRange();
        var coveredCells = gridRange;
        var height = collider.WorldBounds.Size.Y;
        gridSize = new(coveredCells.Width, height, coveredCells.Depth);

        // the distances from the object's position to the centres of the outermost cells
        var position = transform.LocalPosition;
        leftSize = position.X - coveredCells.minRealCenterX;
        rightSize = coveredCells.maxRealCenterX - position.X;
        downSize = position.Z - coveredCells.minRealCenterZ;
        upSize = coveredCells.maxRealCenterZ - position.Z;
    }
}
