namespace Vantor.UI.Kit;

/// <summary>Returns the pictures, names and descriptions of the products in the store.</summary>
public static class ProductPresentation
{
    const string IconSuffix = "_icon";

    /// <summary>Returns the picture of a product. A product without an icon uses the one of its first reward.</summary>
    public static Picture? GetPicture(ProductData product)
    {
        var iconId = product.iconId;
        if (string.IsNullOrEmpty(iconId) || iconId == "none")
            return GetPictureOfFirstReward(product);

        if (Icons.HasIcon(iconId))
            return Icons.Get(iconId);

        // without such an icon, the ID is the name of a 3D model with an added suffix
        var modelName = RemoveIconSuffix(iconId);
        return Icons.GetModelPicture(modelName);
    }

    /// <summary>Returns the picture of the product's first reward, or the store's icon if it has no rewards.</summary>
    static Picture? GetPictureOfFirstReward(ProductData product)
    {
        var firstReward = product.rewards.FirstOrDefault();
        return firstReward is null ? Icons.Get("store") : GetPicture(firstReward);
    }

    /// <summary>Returns the name of the model that belongs to an icon.</summary>
    static string RemoveIconSuffix(string iconId) => iconId.EndsWith(IconSuffix, StringComparison.Ordinal) ? iconId[..^IconSuffix.Length] : iconId;

    /// <summary>Returns the picture of a reward in the store.</summary>
    public static Picture? GetPicture(RewardValueDataWithString reward) => reward switch
    {
        { rewardType: EnumType.MYSTERY_BOX } => Icons.GetModelPicture(GetBoxModelName(reward.rewardSubType ?? "")),
        { rewardType: EnumType.ITEM } => Icons.GetModelPicture(reward.rewardSubType ?? ""),
        { rewardType: EnumType.INTERSTITIAL } => Icons.GetModelPicture("ware_interval_ticket"),
        { rewardType: EnumType.HAUL_CAR, rewardSubType: nameof(CurrencyType.CAR_BUCKET) or nameof(CurrencyType.TIMED_CAR_BUCKET) } =>
            Icons.GetModelPicture("ware_car_bucket"),
        _ => Icons.Get((reward.rewardSubType ?? "").ToLowerInvariant()),
    };

    /// <summary>Returns the name of the model that shows a mystery box. For an unknown box, this is its id.</summary>
    static string GetBoxModelName(string boxId)
    {
        var iconId = GameData.Get<DatabaseMysteryBoxesScriptable>().GetMysteryBoxById(boxId)?.iconId;
        var hasModel = iconId is not null && iconId.EndsWith(IconSuffix, StringComparison.Ordinal);
        return hasModel ? RemoveIconSuffix(iconId!) : boxId;
    }

    /// <summary>Returns the name of a product in the player's language. Empty if it has none.</summary>
    public static string GetName(ProductData product) =>
        string.IsNullOrEmpty(product.titleLocalizationKey) ? "" : StringTables.Get(TextTables.Store, product.titleLocalizationKey);

    /// <summary>Returns the text that describes the amount or the effect of a product. Empty if there is no such text.</summary>
    public static string GetDescription(ProductData product)
    {
        var textKey = product.titleLocalizationKey + "_use";
        if (!StringTables.HasText(TextTables.Store, textKey))
            return "";

        return TextFormat.FillPlaceholders(StringTables.Get(TextTables.Store, textKey), GetDescriptionPlaceholderValues(product));
    }

    /// <summary>
    /// Returns the number that the description shows for each reward. For a haul car, this is the number of items that the car can carry, including the
    /// player's extra slots.
    /// </summary>
    public static object[] GetDescriptionPlaceholderValues(ProductData product) =>
        [.. product.rewards.Select(static reward => GetCarCapacity(reward) ?? reward.value)];

    /// <summary>Returns how many items a haul car can carry, or null if the reward isn't a haul car.</summary>
    static int? GetCarCapacity(RewardValueDataWithString reward)
    {
        if (reward.rewardType != EnumType.HAUL_CAR)
            return null;

        var car = GameData.Get<SettingsHaulShopCarScriptable>().Data.GetSettingsCarData(reward.rewardSubType ?? "");
        return car?.initialSlots + GameData.Player.playerCity.GetExtraCarSlotCount();
    }
}
