namespace Vantor.RuntimeData;

/// <summary>What a player has bought in the store, and which offers the player has seen.
/// All of it is stored on this device. The server only stores the purchases.</summary>
[PlayerRecord("PlayerStoreData")]
public class PlayerStoreData
{
    /// <summary>Since when each group of products has been available, by the id of the group.</summary>
    public Dictionary<string, StoreAvailabilityData> groupsAvailability = [];

    /// <summary>Since when each product has been available, by the id of the product.</summary>
    public Dictionary<string, StoreAvailabilityData> productsAvailability = [];

    /// <summary>How often and when each product was bought, by the id of the product.</summary>
    public Dictionary<string, PurchasedProductData> purchasedProducts = [];

    /// <summary>How often the banners of each group of products were shown, by the id of the group.</summary>
    public Dictionary<string, BannersSeen> bannersSeen = [];

    /// <summary>The number of purchases that the server has confirmed.</summary>
    public int purchaseCount;

    public StoreAvailabilityData? RegisterGroupAvailability(GroupData group) =>
        RegisterAvailability(group.groupId, groupsAvailability, group.showWhen, group.hideWhen);

    public StoreAvailabilityData? RegisterProductAvailability(ProductData product) =>
        RegisterAvailability(product.gameProductId, productsAvailability, product.showWhen, product.hideWhen);

    /// <summary>Returns the data about when a product or group of products was shown in the store, and creates this data if necessary.
    /// Products and groups that are always shown need no such data, so the result is null for them.</summary>
    public static StoreAvailabilityData? RegisterAvailability(string id, Dictionary<string, StoreAvailabilityData> availabilityById,
        List<EntryRulesData>? showWhen, List<EntryRulesData>? hideWhen)
    {
        if (availabilityById.TryGetValue(id, out var knownAvailability))
            return knownAvailability;

        var isAlwaysShown = showWhen is null or [] && hideWhen is null or [];
        if (isAlwaysShown)
            return null;

        var newAvailability = new StoreAvailabilityData { entryId = id };
        availabilityById.Add(id, newAvailability);
        return newAvailability;
    }

    public void SaveStorePurchase(string productId, DateTime now)
    {
        if (!purchasedProducts.TryGetValue(productId, out var product))
        {
            product = new();
            purchasedProducts.Add(productId, product);
        }

        product.amountBought++;
        product.lastPurchasedDate = now;
        purchaseCount++;
    }

    /// <summary>Resets all offers whose reset was scheduled, but not done before the game was closed.</summary>
    public void FinishScheduledResets()
    {
        foreach (var availability in groupsAvailability.Values.Concat(productsAvailability.Values))
            if (availability.isScheduledReset)
            {
                availability.Reset();
                bannersSeen.Remove(availability.entryId);
            }
    }

    /// <summary>Replaces the purchases on this device with those from the server.</summary>
    public void UpdatePurchases(PlayerStoreData serverData)
    {
        // if a purchase is missing, the server has restored an older state, or another player has signed in; all offers are then reset
        var isPurchaseMissing = purchasedProducts.Keys.Except(serverData.purchasedProducts.Keys).Any();
        if (isPurchaseMissing)
        {
            groupsAvailability = [];
            productsAvailability = [];
            bannersSeen = [];
        }

        purchasedProducts = serverData.purchasedProducts;
        purchaseCount = serverData.purchaseCount;
    }

    public int GetAmountPurchased(string productId) => purchasedProducts.GetValueOrDefault(productId)?.amountBought ?? 0;

    /// <summary>Returns how often the banners of a group were shown. If there is no entry for the group yet, adds one.</summary>
    public BannersSeen RegisterSeenBannerData(string groupId)
    {
        if (bannersSeen.TryGetValue(groupId, out var knownEntry))
            return knownEntry;

        var newEntry = new BannersSeen { groupId = groupId };
        bannersSeen.Add(groupId, newEntry);
        return newEntry;
    }
}
