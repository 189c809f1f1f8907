namespace Vantor.RuntimeData;

/// <summary>What the device remembers of the store.</summary>
public class PlayerStoreData
{
    /// <summary>By group.</summary>
    public Dictionary<string, StoreAvailabilityData> groupsAvailability = [];

    /// <summary>By product.</summary>
    public Dictionary<string, StoreAvailabilityData> productsAvailability = [];

    /// <summary>By product.</summary>
    public Dictionary<string, PurchasedProductData> purchasedProducts = [];

    /// <summary>By group.</summary>
    public Dictionary<string, BannersSeen> bannersSeen = [];

    /// <summary>All purchases that the server confirmed.</summary>
    public int purchaseCount;
}
