namespace Vantor.SettingsData;

/// <summary>One haul car that can be bought.</summary>
public class SettingsCarData
{
    SlotCarData[]? upgrades;

    public string id = "";

    /// <summary>The slots of the car as it is bought.</summary>
    public int initialSlots;
    public int maxSlots;

    /// <summary>For real money, the sub-type names the store's product.</summary>
    public CostDataWithString? unlockCost;
    public RequirementData[] requirementsData = [];
    public SlotCarData[] slotCost = [];

    /// <summary>The car's picture within texts.</summary>
    public int fontIconId;

    [JsonIgnore] SlotCarData[] Upgrades => upgrades ??= [.. slotCost.OrderBy(static upgrade => upgrade.slot)];

    /// <summary>The upgrade to buy next; none at the top.</summary>
    public SlotCarData? GetNextSlot(int currentSlot) => Array.Find(Upgrades, upgrade => upgrade.slot > currentSlot);

    /// <summary>One more than the upgrades that have been reached.</summary>
    public int GetLevelCar(int currentSlot) => 1 + Upgrades.Count(upgrade => upgrade.slot <= currentSlot);

    public int? GetNextLevelCar(int currentSlot) => Array.FindIndex(Upgrades, upgrade => upgrade.slot > currentSlot) is >= 0 and var next ? next + 2 : null;

    public bool CheckUnlockCostData(PlayerWalletData wallet) => unlockCost is null || wallet.CheckCost(unlockCost);

    public bool CheckRequeriments(PlayerStatusData status) => status.CheckRequirements(requirementsData);
}
