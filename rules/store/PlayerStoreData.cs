namespace Vantor.RuntimeData;

/// <summary>What a player has bought in the store, and what he has seen of it. The device keeps all of it, the server the purchases.</summary>
[PlayerRecord("PlayerStoreData")]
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

    public StoreAvailabilityData? RegisterGroupAvailability(GroupData group) => RegisterAvailability(group.groupId, groupsAvailability, group.showWhen, group.hideWhen);

    public StoreAvailabilityData? RegisterProductAvailability(ProductData product) =>
        RegisterAvailability(product.gameProductId, productsAvailability, product.showWhen, product.hideWhen);

    /// <summary>None for an entry without rules.</summary>
    public static StoreAvailabilityData? RegisterAvailability(string id, Dictionary<string, StoreAvailabilityData> map, List<EntryRulesData>? showWhen, List<EntryRulesData>? hideWhen)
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

    /// <summary>Does what was about to happen when the game ended.</summary>
    public void FinishResets()
    {
        foreach (var waiting in groupsAvailability.Values.Concat(productsAvailability.Values).Where(static one => one.isScheduledReset))
        {
            waiting.Reset();
            bannersSeen.Remove(waiting.entryId);
        }
    }

    /// <summary>Only the server knows what was bought. Where it lacks a product that this device remembers, the town is an older copy, or another one: its offers begin anew, too.</summary>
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
