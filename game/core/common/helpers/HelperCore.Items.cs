namespace Vantor;

/// <summary>What items are worth, how they are found, and how a camera frames them.</summary>
public static partial class HelperCore
{
    static EconomyConfigData Economy => Containers.Get<SettingsEconomyConfigScriptable>().Data;

    public static bool IsUnappraisableItem(SettingsItemScriptable? settingsItem) => ItemValue.IsUnappraisableItem(settingsItem?.Data);

    public static AppraisalStatus GetAppraisalStatusItem(SettingsItemScriptable? settingsItem) => ItemValue.GetAppraisalStatusItem(settingsItem?.Data);

    public static int CalcPriceItem(RuntimeItemData item) => CalcPriceItem(item.itemConfig, item.state, item.GetAppraisalStatus(Economy));

    public static int CalcPriceItem(SettingsItemScriptable? settingsItemScriptable, ItemState itemState, AppraisalStatus appraisalStatus) =>
        ItemValue.CalcPriceItem(settingsItemScriptable?.Data, itemState, appraisalStatus, Economy);

    public static int CalcNetworthItem(RuntimeItemData item) => CalcNetworthItem(item.itemConfig, item.state, item.GetAppraisalStatus(Economy));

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

    /// <summary>Where on the screen a camera keeps its target, in shares of the screen.</summary>
    public static void EditVirtualCameraScreenOffset(VirtualCamera? virtualCamera, Vector2 offsetScreen) =>
        virtualCamera?.ScreenPosition = offsetScreen;
}
