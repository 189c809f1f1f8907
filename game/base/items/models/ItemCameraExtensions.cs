namespace Vantor;

/// <summary>Points cameras at items.</summary>
public static class ItemCameraExtensions
{
    const string TARGET_NAME = "TempTarget";

    extension(HelperCore)
    {
        /// <summary>Points the camera at an item.</summary>
        /// <param name="favorMedianPercentage">How much of the item the camera shows, from 0 for a close view to 1 for the whole item.</param>
        public static void AdjustCameraItemTarget(ItemView item, VirtualCamera camera, float favorMedianPercentage)
        {
            var collider = item.Object.GetAllInBranch<BoxCollider>().First();
            HelperCore.AdjustCameraItemTarget(item, camera, shownPart: favorMedianPercentage, collider.WorldBounds, collider.Object.Rotation);
        }

        /// <summary>Points the camera at an item with the given bounds.</summary>
        /// <param name="shownPart">How much of the item the camera shows, from 0 for a close view to 1 for the whole item.</param>
        public static void AdjustCameraItemTarget(ItemView item, VirtualCamera camera, float shownPart, Box3 bounds, Quaternion rotation)
        {
            var target = FindTargetOfEarlierCall(camera) ?? new SceneObject(TARGET_NAME);
            PlaceTarget(target, item, bounds, rotation);

            var radius = GetShownRadius(bounds.Size, shownPart);
            camera.GroupTargets.Clear();
            camera.GroupTargets.Add(new CameraTarget(target, Radius: radius));
        }

        /// <summary>Returns the target object that an earlier call of AdjustCameraItemTarget has created for this camera, or null.</summary>
        static SceneObject? FindTargetOfEarlierCall(VirtualCamera camera)
        {
            var target = camera.GroupTargets.FirstOrDefault().Object.NullIfDestroyed();
            return target?.Name == TARGET_NAME ? target : null;
        }

        /// <summary>
        /// Creates an object at the item's centre at which cameras can point. Also returns the radius around this object that the camera must show.
        /// </summary>
        public static (SceneObject Target, float Radius) GetTargetCameraItem(ItemView item, float favorMedianPercentage)
        {
            var collider = item.Object.GetAllInBranch<BoxCollider>(withInactive: true).First();
            var bounds = collider.WorldBounds;
            var target = new SceneObject(TARGET_NAME);
            PlaceTarget(target, item, bounds, collider.Object.Rotation);
            return (target, GetShownRadius(bounds.Size, shownPart: favorMedianPercentage));
        }

        /// <summary>Moves the target to the centre of an item.</summary>
        static void PlaceTarget(SceneObject target, ItemView item, Box3 bounds, Quaternion rotation)
        {
            if (item.Object.Parent is { } parent)
                target.SetParent(parent);
            target.Position = bounds.Centre;
            target.Rotation = rotation;
        }

        /// <summary>Returns the radius around an item's centre that the camera must show.</summary>
        /// <param name="shownPart">How much of the item the camera shows, from 0 for a close view to 1 for the whole item.</param>
        static float GetShownRadius(Vector3 itemSize, float shownPart)
        {
            var radiusOfWholeItem = MathF.Max(itemSize.X, MathF.Max(itemSize.Y, itemSize.Z));
            var radiusOfCloseView = (itemSize.X + itemSize.Y + itemSize.Z) / 3;
            return float.Lerp(radiusOfCloseView, radiusOfWholeItem, Math.Clamp(shownPart, 0, 1));
        }
    }
}
