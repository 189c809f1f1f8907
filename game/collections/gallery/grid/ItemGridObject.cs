namespace Vantor.GalleryGrid;

/// <summary>
/// An item in a gallery room. To move the item, its parent object is moved. The item is centred over this parent or half a cell beside
/// it, so that it covers whole cells.
/// </summary>
public class ItemGridObject : GridObject
{
    const string HolderName = "ItemHolder";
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
        var box = new Box3(collider.WorldBounds.Min - parent.Position, collider.WorldBounds.Max - parent.Position);
        var cellsX = (int)MathF.Ceiling(box.Size.X / GridRange.CellSize);
        var cellsZ = (int)MathF.Ceiling(box.Size.Z / GridRange.CellSize);
        var offset = new Vector3(cellsX % 2 == 0 ? GridRange.HalfCell : 0, box.Size.Y / 2, cellsZ % 2 == 0 ? -GridRange.HalfCell : 0);
        item.LocalPosition += offset - box.Centre;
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
    /// <param name="isInitialPosition">True for a saved position, false if the player has moved the item.</param>
    /// <returns>True if the item has moved.</returns>
    public bool SetPosition(Vector3 position, SpaceGridObject space, bool clampToLimits, bool isWorld, bool isInitialPosition)
    {
        hasChanges |= !isInitialPosition;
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

    /// <summary>Limits a value. Unlike Math.Clamp, it accepts a lower limit above the upper one.</summary>
    static float Clamp(float value, float min, float max) => value < min ? min : value > max ? max : value;

    public void SetRotation(float degrees, bool isInitialRotation)
    {
        hasChanges |= !isInitialRotation;
        transform.LocalEulerAngles = new(0, degrees, 0);
    }

    /// <summary>Returns the rotation around the vertical axis in degrees, from 0 to 360.</summary>
    public float GetRotation()
    {
        var forward = Vector3.Transform(Vector3.UnitZ, transform.LocalRotation);
        var degrees = MathF.Atan2(forward.X, forward.Z) * 180 / MathF.PI;
        return degrees < -0.01f ? degrees + 360 : MathF.Max(0, degrees);
    }
}
