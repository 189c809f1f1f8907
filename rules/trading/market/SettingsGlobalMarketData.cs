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

    public PercentageOfNegotiations? GetConfig(TypeNegotiation type) => type switch
    {
        TypeNegotiation.OFFER => offerConfig,
        TypeNegotiation.REQUISITION => requisitionConfig,
        _ => null,
    };

    /// <summary>Hours for which a deal stands.</summary>
    public float GetTimeDuration(TypeNegotiation type) => GetConfig(type)?.hourNegotiation ?? 0;
}

/// <summary>Shares of an item's price.</summary>
public class PercentageOfNegotiations
{
    /// <summary>How far above and below its price an item may be traded.</summary>
    public float percentageMaxValue;
    public float percentageMinValue;
    public float percentageTax;
    public float hourNegotiation = 96;

    /// <summary>The lowest and the highest value for an item of this price.</summary>
    public (int Min, int Max) GetRange(int price) => (Floor(price - percentageMinValue * price), Floor(percentageMaxValue * price + price));

    public int GetTax(int value) => Floor(MathF.Abs(percentageTax * value));

    static int Floor(float value) => (int)MathF.Floor(value);
}
