namespace Vantor;

/// <summary>Shows how long it takes to clean an item, what that costs, and by how much it raises the item's price.</summary>
public class ItemInfoViewCleaning : ItemInfoView
{
    public AddressableScriptableReference<SettingsCleaningScriptable> settingsCleaningScriptableReference = new();
    public Text? priceText;

    protected override void ShowItemInfo(RuntimeItemData item)
    {
        var settings = settingsCleaningScriptableReference.Value.Data;
        SetText(TimeSpan.FromSeconds(settings.GetCleaningTimeByRarity(item.Definition.rarity)).ToString("c"));
        priceText?.Content = FormatCostAndGain(item, CurrencyType.SC, settings.GetPriceToCleaningItem(item));
    }

    /// <summary>Returns a text with the price of cleaning or repairing an item, and with the amount by which this raises the item's price.</summary>
    internal static string FormatCostAndGain(RuntimeItemData item, CurrencyType currency, int workPrice)
    {
        var gain = HelperCore.CalcPriceItem(item.itemConfig, ItemState.NORMAL, item.AppraisalStatus) - item.price;
        var coins = currency == CurrencyType.SC ? "" : HelperConvertAndFormat.GetTextIcon(CurrencyType.SC);
        var price = $"{HelperConvertAndFormat.GetTextIcon(currency)} {HelperConvertAndFormat.FormatNumber(workPrice)}";
        return $"{price} → {coins}+{HelperConvertAndFormat.FormatNumber(gain)}";
    }
}

/// <summary>Shows how long it takes to appraise an item, and what the item may be worth.</summary>
public class ItemInfoViewCollege : PriceIfAuthenticView
{
    public AddressableScriptableReference<SettingsCollegeScriptable> settingsCollegeScriptableReference = new();
    public AddressableScriptableReference<RuntimeCollegeScriptable> runtimeCollegeScriptableReference = new();

    protected override void ShowItemInfo(RuntimeItemData item)
    {
        base.ShowItemInfo(item);
        var minutes = settingsCollegeScriptableReference.Value.Data.GetCollegeTimeByRarity(item.Definition.rarity).minutes;
        SetText(TimeSpan.FromSeconds(MathF.Round(minutes * 60 * runtimeCollegeScriptableReference.Value.Data.timeBenefit)).ToString("c"));
    }
}

/// <summary>Shows how long it takes to repair an item, what that costs, and by how much a success raises the item's price.</summary>
public class ItemInfoViewRepairShop : ItemInfoView
{
    public AddressableScriptableReference<SettingsRepairShopScriptable> settingsRepairShopScriptableReference = new();
    public AddressableScriptableReference<RuntimeRepairShopScriptable> runtimeRepairShopScriptableReference = new();
    public Text? priceText;

    protected override void ShowItemInfo(RuntimeItemData item)
    {
        var settings = settingsRepairShopScriptableReference.Value.Data;
        SetText(TimeSpan.FromSeconds(Math.Round(settings.GetRepairTimeByRarity(item.Definition.rarity,
            runtimeRepairShopScriptableReference.Value.Data.timeBenefit).TotalSeconds)).ToString("c"));
        priceText?.Content = ItemInfoViewCleaning.FormatCostAndGain(item, CurrencyType.TOOL, settings.GetRepairMaterialCostByRarity(item.Definition.rarity));
    }
}

/// <summary>Shows how long it takes to dismantle an item, and how many materials the player gets.</summary>
public class ItemInfoViewItemDismantle : ItemInfoView
{
    const string MATERIAL_AMOUNT_TEXT_LOCATION = "dismantle_for";

    public AddressableScriptableReference<SettingsDismantleScriptable> settingsDismantle = new();
    public Text? materialsText;

    protected override void ShowItemInfo(RuntimeItemData item)
    {
        var tab = settingsDismantle.Value.Data.itemTab;
        SetText(HelperConvertAndFormat.TimeSpanToTimeText(tab.GetTimeByItemData(item))!);
        materialsText?.Content = TextFormat.FillPlaceholders(StringTables.Get(TextTables.Dismantling, MATERIAL_AMOUNT_TEXT_LOCATION),
            tab.GetMaterialsByItemData(item));
    }
}

/// <summary>Shows how many parts the player gets for dismantling a vehicle or vehicle frame.</summary>
public class ItemInfoViewFrameDismantle : ItemInfoView
{
    const string TEXT_INFO_KEY = "maximum_reward_between", ExactRewardKey = "reward_exactly";

    protected override void ShowItemInfo(RuntimeItemData item)
    {
        if (item.Definition.assemblyItemData is not null)
            SetText(FormatPartCount(item.Definition));
    }

    /// <param name="item">The settings of a vehicle or vehicle frame.</param>
    internal static string FormatPartCount(ItemData item)
    {
        var frame = item.assemblyItemData!;
        var (minParts, maxParts) = item.itemType == ItemType.ASSEMBLED_ITEM ? (frame.parts.Length, frame.parts.Length) : (frame.minParts, frame.maxParts);
        return TextFormat.FillPlaceholders(StringTables.Get(TextTables.Dismantling, minParts == maxParts ? ExactRewardKey : TEXT_INFO_KEY), minParts, maxParts);
    }
}
