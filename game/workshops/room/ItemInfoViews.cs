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
        priceText?.Content = WorkPriceFormatter.FormatCostAndPriceIncrease(item, CurrencyType.SC, settings.GetPriceToCleaningItem(item));
    }
}

/// <summary>Formats the cost of cleaning or repairing an item.</summary>
static class WorkPriceFormatter
{
    /// <summary>Returns a text with the cost of cleaning or repairing an item, and with the amount by which this raises the item's price.</summary>
    public static string FormatCostAndPriceIncrease(RuntimeItemData item, CurrencyType currency, int workCost)
    {
        var itemPriceAfterWork = HelperCore.CalcPriceItem(item.itemConfig, ItemState.NORMAL, item.AppraisalStatus);
        var priceIncrease = HelperConvertAndFormat.FormatNumber(itemPriceAfterWork - item.price);
        var cost = $"{HelperConvertAndFormat.GetTextIcon(currency)} {HelperConvertAndFormat.FormatNumber(workCost)}";

        // the item's price is always in coins, so the increase needs its own icon only if the player pays with something else
        var increaseIcon = currency == CurrencyType.SC ? "" : HelperConvertAndFormat.GetTextIcon(CurrencyType.SC);
        return $"{cost} → {increaseIcon}+{priceIncrease}";
    }
}

/// <summary>Shows how long it takes to appraise an item, and what the item may be worth.</summary>
public class ItemInfoViewCollege : PriceIfAuthenticView
{
    public AddressableScriptableReference<SettingsCollegeScriptable> settingsCollegeScriptableReference = new();
    public AddressableScriptableReference<RuntimeCollegeScriptable> runtimeCollegeScriptableReference = new();

    SettingsCollegeData Settings => settingsCollegeScriptableReference.Value.Data;

    /// <summary>Factor for the duration of an appraisal. It depends on the level of the player's college.</summary>
    float DurationFactor => runtimeCollegeScriptableReference.Value.Data.timeBenefit;

    protected override void ShowItemInfo(RuntimeItemData item)
    {
        base.ShowItemInfo(item);

        var usualMinutes = Settings.GetCollegeTimeByRarity(item.Definition.rarity).minutes;
        var seconds = MathF.Round(usualMinutes * 60 * DurationFactor);
        SetText(TimeSpan.FromSeconds(seconds).ToString("c"));
    }
}

/// <summary>Shows how long it takes to repair an item, what that costs, and by how much a success raises the item's price.</summary>
public class ItemInfoViewRepairShop : ItemInfoView
{
    public AddressableScriptableReference<SettingsRepairShopScriptable> settingsRepairShopScriptableReference = new();
    public AddressableScriptableReference<RuntimeRepairShopScriptable> runtimeRepairShopScriptableReference = new();
    public Text? priceText;

    SettingsRepairShopData Settings => settingsRepairShopScriptableReference.Value.Data;

    /// <summary>Factor for the duration of a repair. It depends on the level of the player's repair shop.</summary>
    float DurationFactor => runtimeRepairShopScriptableReference.Value.Data.timeBenefit;

    protected override void ShowItemInfo(RuntimeItemData item)
    {
        var rarity = item.Definition.rarity;
        var duration = Settings.GetRepairTimeByRarity(rarity, DurationFactor);
        var wholeSeconds = TimeSpan.FromSeconds(Math.Round(duration.TotalSeconds));
        SetText(wholeSeconds.ToString("c"));

        var toolCost = Settings.GetRepairMaterialCostByRarity(rarity);
        priceText?.Content = WorkPriceFormatter.FormatCostAndPriceIncrease(item, CurrencyType.TOOL, toolCost);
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
        var pressSettings = settingsDismantle.Value.Data.itemTab;
        SetText(HelperConvertAndFormat.TimeSpanToTimeText(pressSettings.GetTimeByItemData(item))!);

        var materialsFormat = StringTables.Get(TextTables.Dismantling, MATERIAL_AMOUNT_TEXT_LOCATION);
        materialsText?.Content = TextFormat.FillPlaceholders(materialsFormat, pressSettings.GetMaterialsByItemData(item));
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

    /// <summary>Returns a text with the number of parts that the player gets for a vehicle or vehicle frame.</summary>
    internal static string FormatPartCount(ItemData vehicleOrFrame)
    {
        var settings = vehicleOrFrame.assemblyItemData!;

        // a finished vehicle returns all of its parts, and a vehicle frame a random number of them
        var isFinishedVehicle = vehicleOrFrame.itemType == ItemType.ASSEMBLED_ITEM;
        var minParts = isFinishedVehicle ? settings.parts.Length : settings.minParts;
        var maxParts = isFinishedVehicle ? settings.parts.Length : settings.maxParts;

        var textKey = minParts == maxParts ? ExactRewardKey : TEXT_INFO_KEY;
        return TextFormat.FillPlaceholders(StringTables.Get(TextTables.Dismantling, textKey), minParts, maxParts);
    }
}
