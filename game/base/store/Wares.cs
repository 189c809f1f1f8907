namespace Vantor.UI.Kit;

/// <summary>What the store sells, to look at.</summary>
public static class Wares
{
    const string IconEnd = "_icon";

    /// <summary>The picture of a product; its first reward stands in for one that has none.</summary>
    public static Picture? PictureOf(ProductData product) => product.iconId is { Length: > 0 } icon and not "none"
        ? Icons.Has(icon) ? Icons.Get(icon) : Icons.Portrait(icon.EndsWith(IconEnd, StringComparison.Ordinal) ? icon[..^IconEnd.Length] : icon)
        : product.rewards is [var first, ..] ? PictureOf(first) : Icons.Get("store");

    public static Picture? PictureOf(RewardValueDataWithString reward) => reward switch
    {
        { rewardType: EnumType.MYSTERY_BOX } => Icons.Portrait(BoxModel(reward.rewardSubType ?? "")),
        { rewardType: EnumType.ITEM } => Icons.Portrait(reward.rewardSubType ?? ""),
        { rewardType: EnumType.INTERSTITIAL } => Icons.Portrait("ware_interval_ticket"),
        { rewardType: EnumType.HAUL_CAR, rewardSubType: nameof(CurrencyType.CAR_BUCKET) or nameof(CurrencyType.TIMED_CAR_BUCKET) } => Icons.Portrait("ware_car_bucket"),
        _ => Icons.Get((reward.rewardSubType ?? "").ToLowerInvariant()),
    };

    static string BoxModel(string box) => Containers.Get<DatabaseMysteryBoxesScriptable>().GetMysteryBoxById(box)?.iconId is { } icon && icon.EndsWith(IconEnd, StringComparison.Ordinal) ? icon[..^IconEnd.Length] : box;

    public static string NameOf(ProductData product) => product.titleLocalizationKey is { Length: > 0 } key ? StringTables.Get(Texts.Store, key) : "";

    /// <summary>How much is in it, or what it does; empty where nobody has written that.</summary>
    public static string UseOf(ProductData product) => product.titleLocalizationKey + "_use" is var key && StringTables.Has(Texts.Store, key)
        ? TextFormat.Fill(StringTables.Get(Texts.Store, key), AmountsOf(product))
        : "";

    /// <summary>How much there is of each reward; of a truck, how many finds it takes for this player.</summary>
    public static object[] AmountsOf(ProductData product) => [.. product.rewards.Select(static reward => reward.rewardType == EnumType.HAUL_CAR
        && Containers.Get<SettingsHaulShopCarScriptable>().Data.GetSettingsCarData(reward.rewardSubType ?? "") is { } truck
            ? truck.initialSlots + Containers.Get<RuntimePlayerDataScriptable>().Data.playerCity.GetPlacesOnCars() : reward.value)];
}
