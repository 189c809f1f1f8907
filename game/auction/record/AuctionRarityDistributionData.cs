namespace Vantor.RuntimeData;

/// <summary>The chance in percent that an auction contains at least one item of a certain rarity. Calculated once for each auction and player level.</summary>
public class AuctionRarityDistributionData
{
    const string KeyFormat = "{0}_{1}";

    static readonly Rarity[] rarities = [Rarity.COMMON, Rarity.UNCOMMON, Rarity.RARE, Rarity.EPIC, Rarity.LEGENDARY];

    public Dictionary<string, int[]> rarityDistributions = [];

    static string GetKey(string auctionId, int playerLevel) => string.Format(CultureInfo.InvariantCulture, KeyFormat, auctionId, playerLevel);

    /// <summary>Calculates the chance of each rarity, if that hasn't been done yet for this auction and level.</summary>
    public void ComputeDistribution(SettingsAuctionData auctionData, int playerLevel, ItemProbabilityCalculator probabilityCalculator)
    {
        var key = GetKey(auctionData.id, playerLevel);
        if (rarityDistributions.ContainsKey(key))
            return;

        var availableItems = auctionData.GetAvailableAuctionItems(playerLevel);
        rarityDistributions[key] = Array.ConvertAll(rarities, GetChanceInPercent);

        int GetChanceInPercent(Rarity rarity)
        {
            var itemIds = availableItems.Where(item => item.Value?.Data.rarity == rarity).Select(static item => item.Key);
            return (int)(100 * probabilityCalculator.GetProbabilityForItemsInAuction(auctionData, itemIds, playerLevel));
        }
    }

    /// <summary>Returns the chance of each rarity in percent, from common to legendary, or null if it hasn't been calculated yet.</summary>
    public int[]? GetDistribution(string auctionId, int playerLevel) => rarityDistributions.GetValueOrDefault(GetKey(auctionId, playerLevel));
}

public class RuntimeAuctionRarityDistributionScriptable : RuntimeScriptable<AuctionRarityDistributionData>;
