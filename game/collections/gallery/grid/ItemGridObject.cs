namespace Vantor.GalleryGrid;

/// <summary>A find that stands in a room. It is moved by a holder, over which it is centred so that it covers whole cells.</summary>
public class ItemGridObject : GridObject
{
    const string HolderName = "ItemHolder";
    const float LeastMoveSquared = 1e-10f;

    /// <summary>The space on which it stands.</summary>
    public SpaceGridObject? spaceGridObject;
    public readonly ItemView itemView;

    /// <summary>The player has moved or turned it.</summary>
    public bool hasChanges;

    /// <summary>How high it hangs above its place.</summary>
    public float lift { get; private set; }

    public ItemGridObject(SceneObject item, BoxCollider collider, ItemView itemView, SceneObject parent) : base(item, collider, parent)
    {
        this.itemView = itemView;
        var holder = new SceneObject(HolderName, parent);
        item.SetParent(holder, keepWorld: false);
        var box = new Box3(collider.Bounds.Min - parent.Position, collider.Bounds.Max - parent.Position);
        var (cellsX, cellsZ) = ((int)MathF.Ceiling(box.Size.X / GridRange.CellSize), (int)MathF.Ceiling(box.Size.Z / GridRange.CellSize));
        var offset = new Vector3(cellsX % 2 == 0 ? GridRange.HalfCell : 0, box.Size.Y / 2, cellsZ % 2 == 0 ? -GridRange.HalfCell : 0);
        item.LocalPosition += offset - box.Centre;
        transform = holder;
        CacheSizes();
    }

    /// <summary>Only what is seen hangs; its place stays the same.</summary>
    public void LiftBy(float height)
    {
        itemView.Object.LocalPosition += new Vector3(0, height - lift, 0);
        lift = height;
    }

    /// <summary>Puts it onto the nearest cell, inside the space if it shall.</summary>
    /// <param name="isInitialPosition">It comes from a record, not from the player's hand.</param>
    /// <returns>Whether it has moved.</returns>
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
        var before = transform.LocalPosition;
        transform.LocalPosition = position;
        spaceGridObject = space;
        return Vector3.DistanceSquared(before, position) >= LeastMoveSquared;
    }

    /// <summary>What is too large for both bounds lies on one of them.</summary>
    static float Clamp(float value, float least, float most) => value < least ? least : value > most ? most : value;

    public void SetRotation(float degrees, bool isInitialRotation)
    {
        hasChanges |= !isInitialRotation;
        transform.LocalAngles = new(0, degrees, 0);
    }

    /// <summary>Degrees about the upright axis, 0 up to 360.</summary>
    public float GetRotation()
    {
        var forward = Vector3.Transform(Vector3.UnitZ, transform.LocalRotation);
        var degrees = MathF.Atan2(forward.X, forward.Z) * 180 / MathF.PI;
        return degrees < -0.01f ? degrees + 360 : MathF.Max(0, degrees);
    }
}
