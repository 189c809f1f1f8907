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

    public ItemGridObject(SceneObject item, BoxCollider collider, ItemView itemView, SceneObject room) : base(item, collider, room)
    {
        this.itemView = itemView;
        transform = PutIntoHolder(item, collider, room);
        CacheSizes();
    }

    /// <summary>Gives the item a new parent, which is moved instead of the item. Returns this parent, which always stands in the middle of a cell.</summary>
    static SceneObject PutIntoHolder(SceneObject item, BoxCollider collider, SceneObject room)
    {
        var holder = new SceneObject(HolderName, room);
        item.SetParent(holder, keepWorld: false);
        AlignWithCells(item, collider, room);
        return holder;
    }

    /// <summary>
    /// Puts an item on the ground in the middle of the room's central cell. An item that covers an even number of cells is put half a cell further to the right
    /// or to the rear, so that its edges are at the edges of cells.
    /// </summary>
    static void AlignWithCells(SceneObject item, BoxCollider collider, SceneObject room)
    {
        var box = new Box3(collider.WorldBounds.Min - room.Position, collider.WorldBounds.Max - room.Position);
        var toRight = CoversEvenNumberOfCells(box.Size.X) ? GridRange.HalfCell : 0;
        var toRear = CoversEvenNumberOfCells(box.Size.Z) ? -GridRange.HalfCell : 0;
        var wantedCentre = new Vector3(toRight, box.Size.Y / 2, toRear);
        item.LocalPosition += wantedCentre - box.Centre;
    }

    static bool CoversEvenNumberOfCells(float length) => (int)MathF.Ceiling(length / GridRange.CellSize) % 2 == 0;

    /// <summary>Sets the height at which the item is drawn above its position. The position itself doesn't change.</summary>
    public void SetLiftHeight(float height)
    {
        itemView.Object.LocalPosition += new Vector3(0, height - liftHeight, 0);
        liftHeight = height;
    }

    /// <summary>Moves the item to the nearest grid cell.</summary>
    /// <param name="space">The shelf, platform or pedestal on which the item stands from now on.</param>
    /// <param name="clampToLimits">True to keep the whole item inside the space.</param>
    /// <param name="isWorld">True for a position in the world, false for one relative to the room.</param>
    /// <param name="isInitialPosition">True for a saved position. False marks the item as moved by the player.</param>
    /// <returns>True if the item has moved.</returns>
    public bool SetPosition(Vector3 position, SpaceGridObject space, bool clampToLimits, bool isWorld, bool isInitialPosition)
    {
        var isMovedByPlayer = !isInitialPosition;
        if (isMovedByPlayer)
            hasChanges = true;

        var positionInRoom = isWorld ? position - parent.Position : position;
        var nearestCell = GridRange.RoundToGrid(positionInRoom);
        var newPosition = clampToLimits ? KeepInsideSpace(nearestCell, space) : nearestCell;

        var previousPosition = transform.LocalPosition;
        transform.LocalPosition = newPosition;
        spaceGridObject = space;
        return Vector3.DistanceSquared(previousPosition, newPosition) >= MinMoveSquared;
    }

    /// <summary>Moves the item to the grid cell to which the player drags it, and keeps it inside the space. Returns true if it has moved.</summary>
    public bool DragTo(Vector3 worldPosition, SpaceGridObject space) =>
        SetPosition(worldPosition, space, clampToLimits: true, isWorld: true, isInitialPosition: false);

    /// <summary>Returns the nearest position at which all cells of the item are inside a space.</summary>
    Vector3 KeepInsideSpace(Vector3 position, SpaceGridObject space)
    {
        var range = space.gridRange;
        var x = Clamp(position.X, min: range.minRealCenterX + leftSize, max: range.maxRealCenterX - rightSize);
        var z = Clamp(position.Z, min: range.minRealCenterZ + downSize, max: range.maxRealCenterZ - upSize);
        return new(x, position.Y, z);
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

    /// <summary>Turns the item further around its vertical axis, and updates its sizes on the grid. The item counts as changed by the player.</summary>
    public void TurnFurther(float degrees)
    {
        SetRotation(GetRotation() + degrees, isInitialRotation: false);
        CacheSizes();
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
