namespace Vantor.SettingsData;

/// <summary>What a product costs.</summary>
public class PricingData
{
    /// <summary>The platform store's product, for real money.</summary>
    public string? storeProductId;

    /// <summary>Another one, whose price is shown as the full price.</summary>
    public string? storeFullPriceProductId;

    /// <summary>In the product's currency.</summary>
    public int cost;
}
