namespace Vantor.SettingsData;

/// <summary>Settings for the global market, where players trade with each other.</summary>
public class SettingsGlobalMarketData : BaseData
{
    public int initialSlot;
    public int rewardXp;
    public int listSize;
    public PercentageOfNegotiations offerConfig = new();
    public PercentageOfNegotiations requisitionConfig = new();

    /// <summary>By how much the buttons for small changes raise or lower a price, as a fraction of the item's price.</summary>
    public float percentageEditValue;

    /// <summary>By how much the buttons for large changes raise or lower a price, as a fraction of the item's price.</summary>
    public float percentageEditLotValue;

    public PercentageOfNegotiations? GetConfig(TypeNegotiation type) => type switch
    {
        TypeNegotiation.OFFER => offerConfig,
        TypeNegotiation.REQUISITION => requisitionConfig,
        _ => null,
    };

    /// <summary>Returns after how many hours a deal of this type expires.</summary>
    public float GetTimeDuration(TypeNegotiation type) => GetConfig(type)?.hourNegotiation ?? 0;
}

/// <summary>The price limits, tax and duration of one type of deal.
/// The limits are fractions of the item's usual price, and the tax is a fraction of the deal's price.</summary>
public class PercentageOfNegotiations
{
    /// <summary>How far the price of a deal can be above the item's usual price, as a fraction of it.</summary>
    public float percentageMaxValue;

    /// <summary>How far the price of a deal can be below the item's usual price, as a fraction of it.</summary>
    public float percentageMinValue;
    public float percentageTax;
    public float hourNegotiation = 96;

    /// <summary>Returns the lowest and the highest price that players can demand or offer for an item.</summary>
    public (int Min, int Max) GetPriceRange(int itemPrice)
    {
        var lowestPrice = itemPrice - percentageMinValue * itemPrice;
        var highestPrice = itemPrice + percentageMaxValue * itemPrice;
        return (Floor(lowestPrice), Floor(highestPrice));
    }

    /// <summary>Returns the tax for a deal with this price, rounded down.</summary>
    public int GetTax(int dealPrice) => Floor(MathF.Abs(percentageTax * dealPrice));

    static int Floor(float value) => (int)MathF.Floor(value);
}
