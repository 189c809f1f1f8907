namespace Vantor.UI.Kit;

/// <summary>Returns the pictures, names and descriptions of the products in the store.</summary>
public static class ProductPresentation
{
    const string IconSuffix = "_icon";

    /// <summary>Returns the picture of a product. A product without an icon uses the one of its first reward.</summary>
    public static Picture? GetPicture(ProductData product) => product.iconId is { Length: > 0 } icon and not "none"
        ? Icons.HasIcon(icon) ? Icons.Get(icon) : Icons.GetPortrait(icon.EndsWith(IconSuffix, StringComparison.Ordinal) ? icon[..^IconSuffix.Length] : icon)
        : product.rewards is [var firstReward, ..] ? GetPicture(firstReward) : Icons.Get("store");

    public static Picture? GetPicture(RewardValueDataWithString reward) => reward switch
    {
        { rewardType: EnumType.MYSTERY_BOX } => Icons.GetPortrait(GetBoxModelName(reward.rewardSubType ?? "")),
        { rewardType: EnumType.ITEM } => Icons.GetPortrait(reward.rewardSubType ?? ""),
        { rewardType: EnumType.INTERSTITIAL } => Icons.GetPortrait("ware_interval_ticket"),
        { rewardType: EnumType.HAUL_CAR, rewardSubType: nameof(CurrencyType.CAR_BUCKET) or nameof(CurrencyType.TIMED_CAR_BUCKET) } =>
            Icons.GetPortrait("ware_car_bucket"),
        _ => Icons.Get((reward.rewardSubType ?? "").ToLowerInvariant()),
    };

    static string GetBoxModelName(string boxId) =>
        GameData.Get<DatabaseMysteryBoxesScriptable>().GetMysteryBoxById(boxId)?.iconId is { } icon && icon.EndsWith(IconSuffix, StringComparison.Ordinal)
            ? icon[..^IconSuffix.Length] : boxId;

    public static string GetName(ProductData product) => product.titleLocalizationKey is { Length: > 0 } key ? StringTables.Get(TextTables.Store, key) : "";

    /// <summary>Returns the text that describes the amount or the effect of a product. Empty if there is no such text.</summary>
    public static string GetDescription(ProductData product) => product.titleLocalizationKey + "_use" is var key && StringTables.HasText(TextTables.Store, key)
        ? TextFormat.FillPlaceholders(StringTables.Get(TextTables.Store, key), GetDescriptionPlaceholderValues(product))
        : "";

    /// <summary>
    /// Returns the number that the description shows for each reward. For a haul car, this is the number of items that the car can carry, including the
    /// player's extra slots.
    /// </summary>
    public static object[] GetDescriptionPlaceholderValues(ProductData product) =>
        [.. product.rewards.Select(static reward => reward.rewardType == EnumType.HAUL_CAR
            && GameData.Get<SettingsHaulShopCarScriptable>().Data.GetSettingsCarData(reward.rewardSubType ?? "") is { } car
                ? car.initialSlots + GameData.Player.playerCity.GetExtraCarSlotCount() : reward.value)];
}
