namespace Vantor.SettingsData;

/// <summary>The fraction of the full price that an item is worth in each state, such as dirty or broken.</summary>
public class PriceStatesData : BaseData
{
    public List<PriceStateData> priceStatesData = [];
}

public class PriceStateData
{
    public ItemState itemState;
    public float percentage;
}
