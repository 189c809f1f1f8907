namespace Vantor;

/// <summary>What items are worth, how they are found, and how a camera frames them.</summary>
public static partial class HelperCore
{
    const string TARGET_NAME = "TempTarget";

    static EconomyConfigData Economy => Containers.Get<SettingsEconomyConfigScriptable>().Data;

    public static bool IsUnappraisableItem(SettingsItemScriptable? settingsItem) => ItemValue.IsUnappraisableItem(settingsItem?.Data);

    public static AppraisalStatus GetAppraisalStatusItem(SettingsItemScriptable? settingsItem) => ItemValue.GetAppraisalStatusItem(settingsItem?.Data);

    public static int CalcPriceItem(RuntimeItemData item) => CalcPriceItem(item.itemConfig, item.state, item.AppraisalStatus);

    public static int CalcPriceItem(SettingsItemScriptable? settingsItemScriptable, ItemState itemState, AppraisalStatus appraisalStatus) =>
        ItemValue.CalcPriceItem(settingsItemScriptable?.Data, itemState, appraisalStatus, Economy);

    public static int CalcNetworthItem(RuntimeItemData item) => CalcNetworthItem(item.itemConfig, item.state, item.AppraisalStatus);

    public static int CalcNetworthItem(SettingsItemScriptable? settingsItemScriptable, ItemState itemState, AppraisalStatus appraisalStatus) =>
        ItemValue.CalcNetworthItem(settingsItemScriptable?.Data, itemState, appraisalStatus, Economy);

    /// <summary>A range around a value that does not give away where in it the value lies.</summary>
    public static (int Lower, int Upper) GetEstimationRange(int actualValue, float estimationVariation) =>
        ItemValue.GetEstimationRange(actualValue, estimationVariation, World.Current.Random);

    public static bool HasItem(RuntimeItemData? item) => !string.IsNullOrEmpty(item?.playerItemId);

    // --- addresses

    public static string GetCategoryIconAddressableID(string category) => $"{category.ToLowerInvariant()}_icon";

    public static AddressableAsset<Picture> GetCategoryIcon(string category) => new(GetCategoryIconAddressableID(category));

    public static string GetCarIconAddress(string carId) => $"{carId}_icon";

    /// <summary>The model for places where many items stand.</summary>
    public static string? GetLODVersionItemAddressable(string? itemConfigId) => string.IsNullOrEmpty(itemConfigId) ? itemConfigId : itemConfigId + "_lod";

    // --- size and camera

    /// <summary>The size of the upright box around an item.</summary>
    public static Vector3 GetItemSizes(SceneObject item) => item.GetAllInBranch<BoxCollider>().First().Bounds.Size;

    /// <param name="favorMedianPercentage">0 frames an item tightly by its mean size, 1 keeps all of it in view.</param>
    public static void AdjustCameraItemTarget(ItemView item, VirtualCamera camera, float favorMedianPercentage)
    {
        var collider = item.Object.GetAllInBranch<BoxCollider>().First();
        Frame(camera, item, collider.Bounds, collider.Object.Rotation, favorMedianPercentage);
    }

    /// <summary>The same for a frame, whose parts around its body don't count.</summary>
    public static void AdjustCameraFrameTarget(AssembledItemView frame, VirtualCamera camera, float favorMedianPercentage)
    {
        var body = frame.mainCollider?.Object.Get<ModelView>()
            ?? frame.Object.GetAllInBranch<ModelView>().First(static part => part.Object.Name.Contains("chassi", StringComparison.OrdinalIgnoreCase));
        Frame(camera, frame, body.Bounds, frame.Object.Rotation, favorMedianPercentage);
    }

    static void Frame(VirtualCamera camera, ItemView item, Box3 bounds, Quaternion rotation, float favorMedianPercentage)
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
        (target.Position, target.Rotation) = (bounds.Centre, rotation);
        var sizes = bounds.Size;
        var (largest, mean) = (MathF.Max(sizes.X, MathF.Max(sizes.Y, sizes.Z)), (sizes.X + sizes.Y + sizes.Z) / 3);
        return float.Lerp(mean, largest, Math.Clamp(favorMedianPercentage, 0, 1));
    }

    /// <summary>Where on the screen a camera keeps its target, in shares of the screen.</summary>
    public static void EditVirtualCameraScreenOffset(VirtualCamera? virtualCamera, Vector2 offsetScreen) =>
        virtualCamera?.ScreenPosition = offsetScreen;
}
