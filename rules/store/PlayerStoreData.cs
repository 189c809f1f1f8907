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
        if (availabilityById.TryGetValue(id, out var known))
            return known;
        return showWhen is not [_, ..] && hideWhen is not [_, ..] ? null : availabilityById[id] = new() { entryId = id };
    }

    public void SaveStorePurchase(string productId, DateTime now)
    {
        if (!purchasedProducts.TryGetValue(productId, out var product))
            purchasedProducts[productId] = product = new();
        product.amountBought++;
        product.lastPurchasedDate = now;
        purchaseCount++;
    }

    /// <summary>Resets all offers whose reset was scheduled, but not done before the game was closed.</summary>
    public void FinishScheduledResets()
    {
        foreach (var waiting in groupsAvailability.Values.Concat(productsAvailability.Values).Where(static one => one.isScheduledReset))
        {
            waiting.Reset();
            bannersSeen.Remove(waiting.entryId);
        }
    }

    /// <summary>Replaces the purchases on this device with those from the server.
    /// If one is missing on the server, the server has restored an older state, or another player has signed in. All offers are then reset too.</summary>
    public void UpdatePurchases(PlayerStoreData serverData)
    {
        if (purchasedProducts.Keys.Except(serverData.purchasedProducts.Keys).Any())
        {
            groupsAvailability = [];
            productsAvailability = [];
            bannersSeen = [];
        }

        purchasedProducts = serverData.purchasedProducts;
        purchaseCount = serverData.purchaseCount;
    }

    public int GetAmountPurchased(string productId) => purchasedProducts.GetValueOrDefault(productId)?.amountBought ?? 0;

    public BannersSeen RegisterSeenBannerData(string groupId) =>
        bannersSeen.TryGetValue(groupId, out var seen) ? seen : bannersSeen[groupId] = new() { groupId = groupId };
}
