namespace Vantor.GalleryGrid;

/// <summary>Something on the placement grid of a room: a space to show finds, or a find.</summary>
public abstract class GridObject(SceneObject transform, BoxCollider collider, SceneObject parent)
{
    public readonly BoxCollider collider = collider;

    /// <summary>What is moved.</summary>
    public SceneObject transform { get; protected init; } = transform;

    /// <summary>The room.</summary>
    public readonly SceneObject parent = parent;

    public GridRange gridRange { get; protected set; }

    /// <summary>Width, height and depth in metres of whole cells.</summary>
    public Vector3 gridSize { get; private set; }

    /// <summary>From its own place to the middles of its outer cells.</summary>
    public float leftSize { get; private set; }
    public float rightSize { get; private set; }
    public float upSize { get; private set; }
    public float downSize { get; private set; }

    public virtual void UpdateGridRange() => gridRange = new(GetGridBounds(), parent);

    /// <summary>Its box, reaching to the outer edges of the cells that it covers.</summary>
    public Box3 GetGridBounds()
    {
        var box = collider.Bounds;
        var half = new Vector3(GridRange.HalfCell, 0, GridRange.HalfCell);
        return new(GridRange.RoundToGrid(box.Min - parent.Position) + parent.Position - half, GridRange.RoundToGrid(box.Max - parent.Position) + parent.Position + half);
    }

    public void CacheSizes()
    {
        UpdateGridRange();
        var (place, range) = (transform.LocalPosition, gridRange);
        leftSize = place.X - range.minRealCenterX;
        downSize = place.Z - range.minRealCenterZ;
        rightSize = range.maxRealCenterX - place.X;
        upSize = range.maxRealCenterZ - place.Z;
        gridSize = new(range.maxRealBoundX - range.minRealBoundX, collider.Bounds.Size.Y, range.maxRealBoundZ - range.minRealBoundZ);
    }
}
