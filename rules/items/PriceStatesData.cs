namespace Vantor.SettingsData;

/// <summary>The share of its price that an item has in each state.</summary>
public class PriceStatesData : BaseData
{
    public List<PriceStateData> priceStatesData = [];
}

public class PriceStateData
{
    public ItemState itemState;
    public float percentage;
}
