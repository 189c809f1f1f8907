namespace Vantor;

/// <summary>How a camera frames an item.</summary>
public static class ItemFraming
{
    const string TARGET_NAME = "TempTarget";

    extension(HelperCore)
    {
        /// <param name="favorMedianPercentage">0 frames an item tightly by its mean size, 1 keeps all of it in view.</param>
        public static void AdjustCameraItemTarget(ItemView item, VirtualCamera camera, float favorMedianPercentage)
        {
            var collider = item.Object.GetAllInBranch<BoxCollider>().First();
            HelperCore.AdjustCameraItemTarget(item, camera, favorMedianPercentage, collider.Bounds, collider.Object.Rotation);
        }

        /// <summary>The same for an item of which only a part counts.</summary>
        public static void AdjustCameraItemTarget(ItemView item, VirtualCamera camera, float favorMedianPercentage, Box3 bounds, Quaternion rotation)
        {
            var known = camera.Group.FirstOrDefault().Object.OrNone();
            var target = known?.Name == TARGET_NAME ? known : new SceneObject(TARGET_NAME);
            var radius = Place(target, item, bounds, rotation, favorMedianPercentage);
            camera.Group.Clear();
            camera.Group.Add(new CameraTarget(target, Radius: radius));
        }

        /// <summary>An object in the middle of an item, and the room that the item needs around it.</summary>
        public static (SceneObject Target, float Radius) GetTargetCameraItem(ItemView item, float favorMedianPercentage)
        {
            var collider = item.Object.GetAllInBranch<BoxCollider>(withInactive: true).First();
            var target = new SceneObject(TARGET_NAME);
            return (target, Place(target, item, collider.Bounds, collider.Object.Rotation, favorMedianPercentage));
        }

        static float Place(SceneObject target, ItemView item, Box3 bounds, Quaternion rotation, float favorMedianPercentage)
        {
            if (item.Object.Parent is { } parent)
                target.SetParent(parent);
            target.Position = bounds.Centre;
            target.Rotation = rotation;
            var sizes = bounds.Size;
            var (largest, mean) = (MathF.Max(sizes.X, MathF.Max(sizes.Y, sizes.Z)), (sizes.X + sizes.Y + sizes.Z) / 3);
            return float.Lerp(mean, largest, Math.Clamp(favorMedianPercentage, 0, 1));
        }
    }
}
