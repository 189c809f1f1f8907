namespace Vantor.SettingsData;

/// <summary>The settings of a car, which brings items home from auctions.</summary>
public class SettingsCarData
{
    SlotCarData[]? upgrades;

    public string id = "";

    /// <summary>How many items the car can carry when it is bought.</summary>
    public int initialSlots;
    public int maxSlots;

    /// <summary>The price of the car. If the car costs real money, the price's currencySubType is the id of the store product.</summary>
    public CostDataWithString? unlockCost;
    public RequirementData[] requirementsData = [];
    public SlotCarData[] slotCost = [];

    /// <summary>The number of the small icon that represents this car within texts.</summary>
    public int fontIconId;

    [JsonIgnore] SlotCarData[] Upgrades => upgrades ??= [.. slotCost.OrderBy(static upgrade => upgrade.slot)];

    /// <summary>Returns the next upgrade of a car that has this many slots, or null if there is none.</summary>
    public SlotCarData? GetNextSlot(int currentSlot) => Array.Find(Upgrades, upgrade => upgrade.slot > currentSlot);

    /// <summary>Returns the level of a car with this many slots: 1 without upgrades, and one more for each upgrade.</summary>
    public int GetLevelCar(int currentSlot) => 1 + Upgrades.Count(upgrade => upgrade.slot <= currentSlot);

    /// <summary>Returns the level of a car with this many slots after its next upgrade, or null if there is none.</summary>
    public int? GetNextLevelCar(int currentSlot)
    {
        var hasNextUpgrade = GetNextSlot(currentSlot) is not null;
        return hasNextUpgrade ? GetLevelCar(currentSlot) + 1 : null;
    }

    public bool CheckUnlockCostData(PlayerWalletData wallet) => unlockCost is null || wallet.CheckCost(unlockCost);

    public bool CheckRequeriments(PlayerStatusData status) => status.CheckRequirements(requirementsData);
}
