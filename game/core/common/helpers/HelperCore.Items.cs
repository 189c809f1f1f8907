namespace Vantor;

/// <summary>Functions for the values, icons, models and sizes of items.</summary>
public static partial class HelperCore
{
    public static bool IsUnappraisableItem(SettingsItemScriptable? settingsItem) => ItemValueCalculator.IsUnappraisableItem(settingsItem?.Data);

    public static AppraisalStatus GetAppraisalStatusItem(SettingsItemScriptable? settingsItem) =>
        ItemValueCalculator.GetAppraisalStatusItem(settingsItem?.Data);

    public static int CalcPriceItem(RuntimeItemData item) => CalcPriceItem(item.itemConfig, item.state, item.GetAppraisalStatus(GameData.EconomySettings));

    public static int CalcPriceItem(SettingsItemScriptable? settingsItemScriptable, ItemState itemState, AppraisalStatus appraisalStatus) =>
        ItemValueCalculator.CalcPriceItem(settingsItemScriptable?.Data, itemState, appraisalStatus, GameData.EconomySettings);

    public static int CalcNetworthItem(RuntimeItemData item) =>
        CalcNetworthItem(item.itemConfig, item.state, item.GetAppraisalStatus(GameData.EconomySettings));

    public static int CalcNetworthItem(SettingsItemScriptable? settingsItemScriptable, ItemState itemState, AppraisalStatus appraisalStatus) =>
        ItemValueCalculator.CalcNetworthItem(settingsItemScriptable?.Data, itemState, appraisalStatus, GameData.EconomySettings);

    /// <summary>Returns a range that contains the value at a random position, so that its middle doesn't reveal the value.</summary>
    public static (int Lower, int Upper) GetEstimationRange(int actualValue, float estimationVariation) =>
        ItemValueCalculator.GetEstimationRange(actualValue, estimationVariation, World.Current.Random);

    public static bool HasItem(RuntimeItemData? item) => !string.IsNullOrEmpty(item?.playerItemId);

    // --- addresses

    public static string GetCategoryIconAddressableID(string category) => $"{category.ToLowerInvariant()}_icon";

    public static AddressableAsset<Picture> GetCategoryIcon(string category) => new(GetCategoryIconAddressableID(category));

    public static string GetCarIconAddress(string carId) => $"{carId}_icon";

    /// <summary>Returns the asset address of an item's model with less detail, for scenes with many items.</summary>
    public static string? GetLODVersionItemAddressable(string? itemConfigId) => string.IsNullOrEmpty(itemConfigId) ? itemConfigId : itemConfigId + "_lod";

    // --- size and camera

    /// <summary>Returns the size of the item's bounding box.</summary>
    public static Vector3 GetItemSizes(SceneObject item) => item.GetAllInBranch<BoxCollider>().First().WorldBounds.Size;

    /// <summary>Sets the point of the screen at which a camera shows its target, from (0, 0) at the lower left to (1, 1).</summary>
    public static void EditVirtualCameraScreenOffset(VirtualCamera? virtualCamera, Vector2 offsetScreen) =>
        virtualCamera?.TargetScreenPosition = offsetScreen;
}
