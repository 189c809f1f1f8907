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
