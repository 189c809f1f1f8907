namespace Vantor.SettingsData;

/// <summary>Settings for cleaning items.</summary>
public class SettingsCleaningData : BaseData
{
    /// <summary>The number of seconds for each rarity.</summary>
    public Dictionary<Rarity, float> timeByRarity = [];

    /// <summary>The price in soft currency for each rarity.</summary>
    public Dictionary<Rarity, int> cleaningCostByRarity = [];
    public int defaultXp;
    public int rentalSlotsLimit;
    public PurchasableValueSlot[] purchasableSlots = [];

    /// <summary>Returns the number of seconds.</summary>
    public float GetCleaningTimeByRarity(Rarity rarity) => timeByRarity.GetValueOrDefault(rarity);

    public int GetPriceToCleaningItem(RuntimeItemData item) => cleaningCostByRarity.GetValueOrDefault(item.itemConfig?.Data.rarity ?? Rarity.NONE);
}
