namespace Vantor.SettingsData;

/// <summary>What assembling vehicles costs and how long it takes.</summary>
public class AssembleConfigData : BaseData
{
    /// <summary>The share of its value that a frame loses when it is sold.</summary>
    public float sellFactorLoss;
    public List<AssembleTimer> assembleTimers = [];

    /// <summary>The price of starting.</summary>
    public CostData[] finalCost = [];
    public float networthFactor;
    public int defaultXp;

    /// <summary>The share of the whole time that one ad takes off.</summary>
    public float adReductionPercentageTime;
    public BuyParts[] buyParts = [];

    /// <summary>Hours that a vehicle of so many parts takes; 0 for a number that no entry names.</summary>
    public float GetAssembleTimer(int amountOfParts) =>
        assembleTimers.Find(timer => timer.minParts <= amountOfParts && amountOfParts <= timer.maxParts)?.durationHours ?? 0;

    public float GetAssembleTimer(AssembleSlot slot) => GetAssembleTimer(slot.frame?.itemConfig?.Data.assemblyItemData?.GetTotalAmountOfNecessaryParts() ?? 0);

    /// <summary>The wait for a vehicle.</summary>
    public TimeSpan GetWait(AssembleSlot slot, ManagerDiscount manager) => manager.Shorten(TimeSpan.FromHours(GetAssembleTimer(slot)));

    /// <summary>What one ad takes off it.</summary>
    public TimeSpan GetTimeOffByAd(AssembleSlot slot, ManagerDiscount manager) => GetWait(slot, manager) * adReductionPercentageTime;

    /// <summary>What a frame brings with the parts that it has by now.</summary>
    public int CalculateSellingPrice(AssembleSlot slot, DatabaseItemsScriptable items)
    {
        var value = slot.frame?.price ?? 0;
        foreach (var part in slot.parts)
            value += (items.GetItemById(part.itemConfigId)?.Data.price ?? 0) * part.amount;
        return (int)MathF.Round(value * (1 - sellFactorLoss));
    }

    public BuyParts? GetBuyPartsConfig(FrameType frameType) => Array.Find(buyParts, rule => rule.frameType == frameType);
}

/// <summary>The duration for a number of parts.</summary>
public class AssembleTimer
{
    public int minParts;
    public int maxParts;
    public float durationHours;
}

/// <summary>How missing parts can be bought for a kind of vehicle.</summary>
public class BuyParts
{
    public FrameType frameType = FrameType.NONE;
    public bool isActive;

    /// <summary>An ad pays instead of hard currency.</summary>
    public bool isAd;
    public int hcPrice;
}
