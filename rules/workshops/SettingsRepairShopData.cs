namespace Vantor.SettingsData;

/// <summary>Settings for repairing broken items.</summary>
public class SettingsRepairShopData : BaseData
{
    /// <summary>The number of minutes for each rarity.</summary>
    public Dictionary<Rarity, float> repairTimeByRarity = [];

    /// <summary>The number of tools that a repair needs for each rarity.</summary>
    public Dictionary<Rarity, int> materialCostXRarity = [];

    /// <summary>The probabilities of success from which the player can choose.</summary>
    public List<SuccessRate> successRate = [];

    /// <summary>The price in hard currency for keeping an item after its repair has failed.</summary>
    public int taxToCollect;
    public int rentalSlotsLimit;
    public PurchasableValueSlot[] purchasableSlots = [];

    /// <param name="benefitTime">The factor for the duration of repairs in the player's shop.</param>
    public TimeSpan GetRepairTimeByRarity(Rarity rarity, float benefitTime) =>
        TimeSpan.FromSeconds(repairTimeByRarity.GetValueOrDefault(rarity) * 60 * benefitTime);

    public int GetRepairMaterialCostByRarity(Rarity rarity) => materialCostXRarity.GetValueOrDefault(rarity);

    /// <summary>Returns null if the id is unknown.</summary>
    public SuccessRate? GetSuccessRate(string id) => successRate.Find(rate => rate.id == id);
}
