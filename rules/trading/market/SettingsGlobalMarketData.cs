namespace Vantor.SettingsData;

/// <summary>Settings for the global market, where players trade with each other.</summary>
public class SettingsGlobalMarketData : BaseData
{
    public int initialSlot;
    public int rewardXp;
    public int listSize;
    public PercentageOfNegotiations offerConfig = new();
    public PercentageOfNegotiations requisitionConfig = new();

    /// <summary>The small and the large step for changing a price, as shares of the item's price.</summary>
    public float percentageEditValue;
    public float percentageEditLotValue;

    public PercentageOfNegotiations? GetConfig(TypeNegotiation type) => type switch
    {
        TypeNegotiation.OFFER => offerConfig,
        TypeNegotiation.REQUISITION => requisitionConfig,
        _ => null,
    };

    /// <summary>Returns the number of hours after which a deal expires.</summary>
    public float GetTimeDuration(TypeNegotiation type) => GetConfig(type)?.hourNegotiation ?? 0;
}

/// <summary>The limits and the tax for one type of deal, as shares of the item's price.</summary>
public class PercentageOfNegotiations
{
    /// <summary>How far a deal can be above (percentageMaxValue) and below (percentageMinValue) the item's price.</summary>
    public float percentageMaxValue;
    public float percentageMinValue;
    public float percentageTax;
    public float hourNegotiation = 96;

    /// <summary>Returns the lowest and the highest possible price for an item.</summary>
    public (int Min, int Max) GetRange(int price) => (Floor(price - percentageMinValue * price), Floor(percentageMaxValue * price + price));

    public int GetTax(int value) => Floor(MathF.Abs(percentageTax * value));

    static int Floor(float value) => (int)MathF.Floor(value);
}
