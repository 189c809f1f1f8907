namespace Vantor.GalleryGrid;

/// <summary>
/// An item in a gallery room. To move the item, its parent object is moved. The item is centred over this parent or half a cell beside
/// it, so that it covers whole cells.
/// </summary>
public class ItemGridObject : GridObject
{
    const string HolderName = "ItemHolder";

    /// <summary>The square of the distance in metres from which an item counts as moved.</summary>
    const float MinMoveSquared = 1e-10f;

    /// <summary>The shelf, platform or pedestal on which the item stands.</summary>
    public SpaceGridObject? spaceGridObject;
    public readonly ItemView itemView;

    /// <summary>True once the player has moved or turned the item.</summary>
    public bool hasChanges;

    /// <summary>The height at which the item is drawn above its position, in metres.</summary>
    public float liftHeight { get; private set; }

    public ItemGridObject(SceneObject item, BoxCollider collider, ItemView itemView, SceneObject parent) : base(item, collider, parent)
    {
        this.itemView = itemView;
        var holder = new SceneObject(HolderName, parent);
        item.SetParent(holder, keepWorld: false);

        // an item that covers an even number of cells is centred between two cells, half a cell beside its parent
        var box = new Box3(collider.WorldBounds.Min - parent.Position, collider.WorldBounds.Max - parent.Position);
        var cellsX = (int)MathF.Ceiling(box.Size.X / GridRange.CellSize);
        var cellsZ = (int)MathF.Ceiling(box.Size.Z / GridRange.CellSize);
        var centreX = cellsX % 2 == 0 ? GridRange.HalfCell : 0;
        var centreZ = cellsZ % 2 == 0 ? -GridRange.HalfCell : 0;
        item.LocalPosition += new Vector3(centreX, box.Size.Y / 2, centreZ) - box.Centre;

        transform = holder;
        CacheSizes();
    }

    /// <summary>Sets the height at which the item is drawn above its position. The position itself doesn't change.</summary>
    public void SetLiftHeight(float height)
    {
        itemView.Object.LocalPosition += new Vector3(0, height - liftHeight, 0);
        liftHeight = height;
    }

    /// <summary>Moves the item to the nearest cell of a space, and keeps it inside the space if <paramref name="clampToLimits"/> is true.</summary>
    /// <param name="isWorld">True for a position in the world, false for one relative to the room.</param>
    /// <param name="isInitialPosition">True for a saved position, false if the player has moved the item.</param>
    /// <returns>True if the item has moved.</returns>
    public bool SetPosition(Vector3 position, SpaceGridObject space, bool clampToLimits, bool isWorld, bool isInitialPosition)
    {
        if (!isInitialPosition)
            hasChanges = true;
        if (isWorld)
            position -= parent.Position;

        position = GridRange.RoundToGrid(position);
        if (clampToLimits)
        {
            position.X = Clamp(position.X, space.gridRange.minRealCenterX + leftSize, space.gridRange.maxRealCenterX - rightSize);
            position.Z = Clamp(position.Z, space.gridRange.minRealCenterZ + downSize, space.gridRange.maxRealCenterZ - upSize);
        }

        var previousPosition = transform.LocalPosition;
        transform.LocalPosition = position;
        spaceGridObject = space;
        return Vector3.DistanceSquared(previousPosition, position) >= MinMoveSquared;
    }

    /// <summary>Moves the item away from the edges of a space, so that it doesn't extend beyond them. Needed after the player has turned the item.</summary>
    public void MoveAwayFromEdges(SpaceGridObject space) =>
        SetPosition(transform.LocalPosition, space, clampToLimits: true, isWorld: false, isInitialPosition: false);

    /// <summary>Limits a value. Unlike Math.Clamp, it accepts a lower limit above the upper one.</summary>
    static float Clamp(float value, float min, float max)
    {
        if (value < min)
            return min;

        return value > max ? max : value;
    }

    /// <summary>Turns the item around its vertical axis.</summary>
    /// <param name="isInitialRotation">True for a saved rotation, false if the player has turned the item.</param>
    public void SetRotation(float degrees, bool isInitialRotation)
    {
        if (!isInitialRotation)
            hasChanges = true;
        transform.LocalEulerAngles = new(0, degrees, 0);
    }

    /// <summary>Returns the rotation around the vertical axis in degrees, from 0 to 360.</summary>
    public float GetRotation()
    {
        var forward = Vector3.Transform(Vector3.UnitZ, transform.LocalRotation);
        var degrees = MathF.Atan2(forward.X, forward.Z) * 180 / MathF.PI;

        // tiny negative angles come from rounding, and count as 0
        return degrees < -0.01f ? degrees + 360 : MathF.Max(0, degrees);
    }
}
