namespace Vantor.SettingsData;

/// <summary>Settings for cleaning dirty items in the laundry.</summary>
public class SettingsCleaningData : BaseData
{
    /// <summary>How many seconds it takes to clean an item of each rarity.</summary>
    public Dictionary<Rarity, float> timeByRarity = [];

    /// <summary>The price in soft currency (coins) for cleaning an item of each rarity.</summary>
    public Dictionary<Rarity, int> cleaningCostByRarity = [];
    public int defaultXp;
    public int rentalSlotsLimit;
    public PurchasableValueSlot[] purchasableSlots = [];

    /// <summary>Returns how many seconds it takes to clean an item of this rarity.</summary>
    public float GetCleaningTimeByRarity(Rarity rarity) => timeByRarity.GetValueOrDefault(rarity);

    public int GetPriceToCleaningItem(RuntimeItemData item) => cleaningCostByRarity.GetValueOrDefault(item.itemConfig?.Data.rarity ?? Rarity.NONE);
}
