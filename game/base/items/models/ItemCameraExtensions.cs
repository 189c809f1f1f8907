namespace Vantor;

/// <summary>Points cameras at items.</summary>
public static class ItemCameraExtensions
{
    const string TARGET_NAME = "TempTarget";

    extension(HelperCore)
    {
        /// <summary>Points the camera at an item.</summary>
        /// <param name="favorMedianPercentage">How much of the item the camera shows. At 0 the camera is closest to the item, and at 1 the whole item is in
        /// view.</param>
        public static void AdjustCameraItemTarget(ItemView item, VirtualCamera camera, float favorMedianPercentage)
        {
            var collider = item.Object.GetAllInBranch<BoxCollider>().First();
            HelperCore.AdjustCameraItemTarget(item, camera, favorMedianPercentage, collider.WorldBounds, collider.Object.Rotation);
        }

        /// <summary>Points the camera at the given area around an item, instead of the area of its collider.</summary>
        /// <param name="favorMedianPercentage">At 0 the camera is closest to the item, and at 1 the whole item is in view.</param>
        public static void AdjustCameraItemTarget(ItemView item, VirtualCamera camera, float favorMedianPercentage, Box3 bounds, Quaternion rotation)
        {
            // reuses the target object if the camera has one from an earlier call
            var previousTarget = camera.GroupTargets.FirstOrDefault().Object.NullIfDestroyed();
            var canReuseTarget = previousTarget?.Name == TARGET_NAME;
            var target = canReuseTarget ? previousTarget! : new SceneObject(TARGET_NAME);
            var radius = PlaceTarget(target, item, bounds, rotation, favorMedianPercentage);

            camera.GroupTargets.Clear();
            camera.GroupTargets.Add(new CameraTarget(target, Radius: radius));
        }

        /// <summary>
        /// Creates an object at the item's centre at which cameras can point. Also returns the radius around this object that the camera must show.
        /// </summary>
        public static (SceneObject Target, float Radius) GetTargetCameraItem(ItemView item, float favorMedianPercentage)
        {
            var collider = item.Object.GetAllInBranch<BoxCollider>(withInactive: true).First();
            var target = new SceneObject(TARGET_NAME);
            return (target, PlaceTarget(target, item, collider.WorldBounds, collider.Object.Rotation, favorMedianPercentage));
        }

        /// <summary>Moves the target to the centre of an item. Returns the radius around the target that the camera must show.</summary>
        /// <param name="shownPart">How much of the item the camera shows, from 0 for a close view to 1 for the whole item.</param>
        static float PlaceTarget(SceneObject target, ItemView item, Box3 bounds, Quaternion rotation, float shownPart)
        {
            if (item.Object.Parent is { } parent)
                target.SetParent(parent);
            target.Position = bounds.Centre;
            target.Rotation = rotation;

            var size = bounds.Size;
            var largestSide = MathF.Max(size.X, MathF.Max(size.Y, size.Z));
            var meanSide = (size.X + size.Y + size.Z) / 3;

            // with the longest side as the radius, the whole item is in view. The mean side is shorter, so the camera is closer
            return float.Lerp(meanSide, largestSide, Math.Clamp(shownPart, 0, 1));
        }
    }
}
