namespace Vantor.SettingsData;

/// <summary>How broken items are repaired.</summary>
public class SettingsRepairShopData : BaseData
{
    /// <summary>In minutes.</summary>
    public Dictionary<Rarity, float> repairTimeByRarity = [];

    /// <summary>In tools.</summary>
    public Dictionary<Rarity, int> materialCostXRarity = [];

    /// <summary>The chances that can be chosen.</summary>
    public List<SuccessRate> successRate = [];

    /// <summary>Hard currency that saves an item when the repair failed.</summary>
    public int taxToCollect;
    public int rentalSlotsLimit;
    public PurchasableValueSlot[] purchasableSlots = [];

    /// <param name="benefitTime">The share of the usual time that the player's shop needs.</param>
    public TimeSpan GetRepairTimeByRarity(Rarity rarity, float benefitTime) => TimeSpan.FromSeconds(repairTimeByRarity.GetValueOrDefault(rarity) * 60 * benefitTime);

    public int GetRepairMaterialCostByRarity(Rarity rarity) => materialCostXRarity.GetValueOrDefault(rarity);

    /// <summary>None for an id that no chance has.</summary>
    public SuccessRate? GetSuccessRate(string id) => successRate.Find(rate => rate.id == id);
}
