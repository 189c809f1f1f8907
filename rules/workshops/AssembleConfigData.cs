namespace Vantor.SettingsData;

/// <summary>Settings for assembling vehicles, such as prices and durations.</summary>
public class AssembleConfigData : BaseData
{
    /// <summary>The share of its value that a frame loses when the player sells it.</summary>
    public float sellFactorLoss;
    public List<AssembleTimer> assembleTimers = [];

    /// <summary>The price for starting the assembly.</summary>
    public CostData[] finalCost = [];
    public float networthFactor;
    public int defaultXp;

    /// <summary>The share of the total time that one ad saves.</summary>
    public float adReductionPercentageTime;
    public BuyParts[] buyParts = [];

    /// <summary>Returns the number of hours for a vehicle with this many parts, or 0 if there is no entry for it.</summary>
    public float GetAssembleTimer(int amountOfParts) =>
        assembleTimers.Find(timer => timer.minParts <= amountOfParts && amountOfParts <= timer.maxParts)?.durationHours ?? 0;

    public float GetAssembleTimer(AssembleSlot slot) => GetAssembleTimer(slot.frame?.itemConfig?.Data.assemblyItemData?.GetTotalAmountOfNecessaryParts() ?? 0);

    /// <summary>Returns the time for assembling a vehicle, including the manager's discount.</summary>
    public TimeSpan GetAssemblyTime(AssembleSlot slot, ManagerDiscount manager) => manager.Shorten(TimeSpan.FromHours(GetAssembleTimer(slot)));

    /// <summary>Returns the time that one ad saves.</summary>
    public TimeSpan GetTimeSavedByAd(AssembleSlot slot, ManagerDiscount manager) => GetAssemblyTime(slot, manager) * adReductionPercentageTime;

    /// <summary>Returns the price for which the player can sell a frame, including the parts that it already has.</summary>
    public int CalculateSellingPrice(AssembleSlot slot, DatabaseItemsScriptable items)
    {
        var value = slot.frame?.price ?? 0;
        foreach (var part in slot.parts)
            value += (items.GetItemById(part.itemConfigId)?.Data.price ?? 0) * part.amount;
        return (int)MathF.Round(value * (1 - sellFactorLoss));
    }

    public BuyParts? GetBuyPartsConfig(FrameType frameType) => Array.Find(buyParts, rule => rule.frameType == frameType);
}

/// <summary>The duration for vehicles with this number of parts.</summary>
public class AssembleTimer
{
    public int minParts;
    public int maxParts;
    public float durationHours;
}

/// <summary>How the player can buy missing parts for one kind of vehicle.</summary>
public class BuyParts
{
    public FrameType frameType = FrameType.NONE;
    public bool isActive;

    /// <summary>True if the player watches an ad instead of paying hard currency.</summary>
    public bool isAd;
    public int hcPrice;
}
