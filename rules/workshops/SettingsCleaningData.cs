namespace Vantor.SettingsData;

/// <summary>How items are cleaned.</summary>
public class SettingsCleaningData : BaseData
{
    /// <summary>In seconds.</summary>
    public Dictionary<Rarity, float> timeByRarity = [];

    /// <summary>In soft currency.</summary>
    public Dictionary<Rarity, int> cleaningCostByRarity = [];
    public int defaultXp;
    public int rentalSlotsLimit;
    public PurchasableValueSlot[] purchasableSlots = [];

    /// <summary>In seconds.</summary>
    public float GetCleaningTimeByRarity(Rarity rarity) => timeByRarity.GetValueOrDefault(rarity);

    public int GetPriceToCleaningItem(RuntimeItemData item) => cleaningCostByRarity.GetValueOrDefault(item.itemConfig?.Data.rarity ?? Rarity.NONE);
}
