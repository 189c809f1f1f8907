namespace Vantor.SettingsData;

/// <summary>Settings for repairing broken items in the repair shop.</summary>
public class SettingsRepairShopData : BaseData
{
    /// <summary>How many minutes it takes to repair an item of each rarity.</summary>
    public Dictionary<Rarity, float> repairTimeByRarity = [];

    /// <summary>The number of tools that the player pays for repairing an item of each rarity. Tools are a building material.</summary>
    public Dictionary<Rarity, int> materialCostXRarity = [];

    /// <summary>The probabilities of success that the player can choose for a repair, each with its price.</summary>
    public List<SuccessRate> successRate = [];

    /// <summary>The price in hard currency (gems) for keeping an item after its repair has failed.</summary>
    public int taxToCollect;
    public int rentalSlotsLimit;
    public PurchasableValueSlot[] purchasableSlots = [];

    /// <summary>Returns how long it takes to repair an item of this rarity.</summary>
    /// <param name="benefitTime">The factor for the duration. It depends on the level of the player's repair shop.</param>
    public TimeSpan GetRepairTimeByRarity(Rarity rarity, float benefitTime) =>
        TimeSpan.FromSeconds(repairTimeByRarity.GetValueOrDefault(rarity) * 60 * benefitTime);

    public int GetRepairMaterialCostByRarity(Rarity rarity) => materialCostXRarity.GetValueOrDefault(rarity);

    /// <summary>Returns the <see cref="SuccessRate"/> with this id, or null if the id is unknown.</summary>
    public SuccessRate? FindSuccessRate(string id) => successRate.Find(rate => rate.id == id);
}
