namespace Vantor.SettingsData;

/// <summary>Settings for assembling vehicles, such as prices and durations.</summary>
public class AssembleConfigData : BaseData
{
    /// <summary>The fraction of its value that a vehicle frame loses when the player sells it.</summary>
    public float sellFactorLoss;
    public List<AssembleTimer> assembleTimers = [];

    /// <summary>The price for assembling a vehicle. The player pays it after adding all parts.</summary>
    public CostData[] finalCost = [];
    public float networthFactor;
    public int defaultXp;

    /// <summary>The fraction of the total assembly time that one watched ad saves.</summary>
    public float adReductionPercentageTime;
    public BuyParts[] buyParts = [];

    /// <summary>Returns how many hours it takes to assemble a vehicle with this number of parts, or 0 if there is no entry for it.</summary>
    public float GetAssembleTimer(int amountOfParts)
    {
        var timer = assembleTimers.Find(timer => timer.minParts <= amountOfParts && amountOfParts <= timer.maxParts);
        return timer?.durationHours ?? 0;
    }

    /// <summary>Returns how many hours it takes to assemble the vehicle in this slot, without the manager's discount.</summary>
    public float GetAssembleTimer(AssembleSlot slot)
    {
        var partCount = slot.FrameSettings?.GetTotalAmountOfNecessaryParts() ?? 0;
        return GetAssembleTimer(partCount);
    }

    /// <summary>Returns how long it takes to assemble the vehicle in this slot, with the manager's discount.</summary>
    public TimeSpan GetAssemblyTime(AssembleSlot slot, ManagerDiscount manager)
    {
        var fullTime = TimeSpan.FromHours(GetAssembleTimer(slot));
        return manager.ShortenWaitingTime(fullTime);
    }

    /// <summary>Returns how much time one ad saves for the vehicle in this slot.</summary>
    public TimeSpan GetTimeSavedByAd(AssembleSlot slot, ManagerDiscount manager) => GetAssemblyTime(slot, manager) * adReductionPercentageTime;

    /// <summary>Returns the price for which the player can sell the vehicle frame in this slot, including the parts that were already added to it.</summary>
    public int CalculateSellingPrice(AssembleSlot slot, DatabaseItemsScriptable items)
    {
        var value = slot.frame?.price ?? 0;
        foreach (var part in slot.parts)
        {
            var partPrice = items.GetItemById(part.itemConfigId)?.Data.price ?? 0;
            value += partPrice * part.amount;
        }

        return (int)MathF.Round(value * (1 - sellFactorLoss));
    }

    public BuyParts? GetBuyPartsConfig(FrameType frameType) => Array.Find(buyParts, rule => rule.frameType == frameType);
}

/// <summary>How long it takes to assemble a vehicle with this number of parts.</summary>
public class AssembleTimer
{
    public int minParts;
    public int maxParts;
    public float durationHours;
}

/// <summary>How the player can buy missing parts for one kind of vehicle: whether it is possible, and what it costs.</summary>
public class BuyParts
{
    public FrameType frameType = FrameType.NONE;
    public bool isActive;

    /// <summary>True if the player watches an ad instead of paying hard currency (gems).</summary>
    public bool isAd;
    public int hcPrice;
}
