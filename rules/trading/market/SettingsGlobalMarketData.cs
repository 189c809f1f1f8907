namespace Vantor.SettingsData;

/// <summary>The rules for trade between players.</summary>
public class SettingsGlobalMarketData : BaseData
{
    public int initialSlot;
    public int rewardXp;
    public int listSize;
    public PercentageOfNegotiations offerConfig = new();
    public PercentageOfNegotiations requisitionConfig = new();

    /// <summary>A small and a large step of the price, as shares of the item's.</summary>
    public float percentageEditValue;
    public float percentageEditLotValue;
}

/// <summary>Shares of an item's price.</summary>
public class PercentageOfNegotiations
{
    /// <summary>How far above and below its price an item may be traded.</summary>
    public float percentageMaxValue;
    public float percentageMinValue;
    public float percentageTax;
    public float hourNegotiation = 96;
}
