namespace Vantor.RuntimeData;

/// <summary>What a player has bought in the store, and which offers the player has seen. The device
/// stores everything, and the server only the purchases.</summary>
[PlayerRecord("PlayerStoreData")]
public class PlayerStoreData
{
    /// <summary>When each group of products was available, by the group's id.</summary>
    public Dictionary<string, StoreAvailabilityData> groupsAvailability = [];

    /// <summary>When each product was available, by the product's id.</summary>
    public Dictionary<string, StoreAvailabilityData> productsAvailability = [];

    /// <summary>The purchases of each product, by the product's id.</summary>
    public Dictionary<string, PurchasedProductData> purchasedProducts = [];

    /// <summary>How often the banners of each group were shown, by the group's id.</summary>
    public Dictionary<string, BannersSeen> bannersSeen = [];

    /// <summary>The number of purchases that the server has confirmed.</summary>
    public int purchaseCount;

    public StoreAvailabilityData? RegisterGroupAvailability(GroupData group) =>
        RegisterAvailability(group.groupId, groupsAvailability, group.showWhen, group.hideWhen);

    public StoreAvailabilityData? RegisterProductAvailability(ProductData product) =>
        RegisterAvailability(product.gameProductId, productsAvailability, product.showWhen, product.hideWhen);

    /// <summary>Returns the entry with this id, and adds it if it is missing. The result is null if it has no rules.</summary>
    public static StoreAvailabilityData? RegisterAvailability(string id, Dictionary<string, StoreAvailabilityData> map,
        List<EntryRulesData>? showWhen, List<EntryRulesData>? hideWhen)
    {
        if (map.TryGetValue(id, out var known))
            return known;
        return showWhen is not [_, ..] && hideWhen is not [_, ..] ? null : map[id] = new() { entryId = id };
    }

    public void SaveStorePurchase(string productId, DateTime now)
    {
        if (!purchasedProducts.TryGetValue(productId, out var product))
            purchasedProducts[productId] = product = new();
        product.amountBought++;
        product.lastPurchasedDate = now;
        purchaseCount++;
    }

    /// <summary>Completes the resets that were still scheduled when the game ended.</summary>
    public void FinishResets()
    {
        foreach (var waiting in groupsAvailability.Values.Concat(productsAvailability.Values).Where(static one => one.isScheduledReset))
        {
            waiting.Reset();
            bannersSeen.Remove(waiting.entryId);
        }
    }

    /// <summary>Copies the purchases from the server. If a product is missing there, the server has restored an older
    /// state, or it is another player's. All offers then start again.</summary>
    public void UpdatePurchases(PlayerStoreData server)
    {
        if (purchasedProducts.Keys.Except(server.purchasedProducts.Keys).Any())
            (groupsAvailability, productsAvailability, bannersSeen) = ([], [], []);
        (purchasedProducts, purchaseCount) = (server.purchasedProducts, server.purchaseCount);
    }

    public int GetAmountPurchased(string productId) => purchasedProducts.GetValueOrDefault(productId)?.amountBought ?? 0;

    public BannersSeen RegisterSeenBannerData(string groupId) =>
        bannersSeen.TryGetValue(groupId, out var seen) ? seen : bannersSeen[groupId] = new() { groupId = groupId };
}
