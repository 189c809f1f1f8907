namespace Vantor.GalleryGrid;

/// <summary>A shelf, platform or pedestal on which items can stand.</summary>
public class SpaceGridObject : GridObject
{
    public SpaceGridObject(SceneObject transform, BoxCollider collider, SceneObject parent) : base(transform, collider, parent) => CacheSizes();

    /// <summary>The height of the surface in the world, in metres.</summary>
    public float SurfaceHeight => gridRange.y;

    public override void UpdateGridRange() => gridRange = new(collider.WorldBounds, parent);

    /// <summary>Returns whether the item is small enough for this place, even if other items stand there.</summary>
    public bool DoesItemFit(ItemGridObject item) =>
        gridSize.X >= item.gridSize.X && gridSize.Y >= item.gridSize.Y && gridSize.Z >= item.gridSize.Z;
}
