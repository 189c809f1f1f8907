namespace Vantor;

/// <summary>The kinds of vehicles that can be assembled.</summary>
[SerializedByName(-1)]
public enum FrameType
{
    NONE = -1,
    VEHICLE = 0,
    AIRCRAFT = 1,
    WATERCRAFT = 2,
    LENGTH = 3,
}

/// <summary>How the price for a repair is calculated: as a fraction of the repaired item's value (PERCENT) or as a fixed amount (VALUE).</summary>
[SerializedByName]
public enum CostPriceCalculate
{
    NONE = 0,
    PERCENT = 1,
    VALUE = 2,
}
