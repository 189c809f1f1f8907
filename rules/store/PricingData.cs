namespace Vantor.SettingsData;

/// <summary>The price of a product.</summary>
public class PricingData
{
    /// <summary>The id of the product in the platform's store. It is needed only for prices in real money.</summary>
    public string? storeProductId;

    /// <summary>The id of another product in the platform's store, whose price is shown as the normal price before the discount.</summary>
    public string? storeFullPriceProductId;

    /// <summary>The price in the product's currency.</summary>
    public int cost;
}
