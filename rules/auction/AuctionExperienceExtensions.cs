namespace Vantor.SettingsData;

/// <summary>The parts of an auction's result that give experience.</summary>
[SerializedByName(-1)]
public enum AuctionExperienceFactor
{
    NONE = -1,
    BASE = 0,
    UNITS = 1,
    PROFIT = 2,
    POWER_UPS = 3,
    COLLECTION = 4,
    BIG_5 = 5,
    LEGENDARY = 6,
    EPIC = 7,
    RARE = 8,
}

/// <summary>One line in the calculation of an auction's experience: what was counted, how often it occurred, and the experience for it.</summary>
public record AuctionExperienceDetail(AuctionExperienceFactor factor, int amount, int experience);

/// <summary>The experience that one bidder earns in an auction.</summary>
public class AuctionExperienceData
{
    public List<AuctionExperienceDetail> details = [];
    public int experience;

    /// <summary>The index of the range in <see cref="SettingsAuctionExperienceData.profit" />
    /// that the profit has reached, or -1 if it was too low for any.</summary>
    public int profitIndex = -1;
}

/// <summary>Calculates the experience for the result of an auction.</summary>
public static class AuctionExperienceExtensions
{
    extension(SettingsAuctionExperienceData settings)
    {
        /// <summary>Returns the index and the experience of the highest profit range that this profit reaches, or -1 and 0 if it reaches none.</summary>
        public (int Index, int Experience) CalculateProfitIndex(int profit)
        {
            var index = settings.profit.FindLastIndex(range => range.minProfit <= profit);
            var hasReachedRange = index >= 0;
            return (index, hasReachedRange ? settings.profit[index].experience : 0);
        }

        /// <param name="itemsByWonUnit">The storage units that the bidder has won, each with its items.</param>
        public AuctionExperienceData CalculateExperience(IReadOnlyCollection<IEnumerable<ItemData>> itemsByWonUnit,
            int baseExperience, int profit, int powerUpsUsed, GameplayType gameplayType)
        {
            var profitRange = settings.CalculateProfitIndex(profit);
            var result = new AuctionExperienceData { profitIndex = profitRange.Index };
            AddDetail(AuctionExperienceFactor.BASE, baseExperience);
            if (gameplayType != GameplayType.GUESS_THE_PRICE)
            {
                AddDetail(AuctionExperienceFactor.UNITS, itemsByWonUnit.Count);
                AddDetail(AuctionExperienceFactor.PROFIT, profitRange.Experience);
            }

            AddDetail(AuctionExperienceFactor.POWER_UPS, powerUpsUsed);

            // the remaining factors depend on which items were won
            var itemCounts = itemsByWonUnit.SelectMany(static items => items).CountBy(GetItemFactor).ToDictionary();
            for (var factor = AuctionExperienceFactor.COLLECTION; factor <= AuctionExperienceFactor.RARE; factor++)
                AddDetail(factor, itemCounts.GetValueOrDefault(factor));
            return result;

            void AddDetail(AuctionExperienceFactor factor, int amount)
            {
                var experience = amount * settings.GetMultiplier(factor);
                result.details.Add(new(factor, amount, experience));
                result.experience += experience;
            }
        }

        /// <summary>Returns the experience for one occurrence of a factor. It is 1 for factors whose amount is the experience itself.</summary>
        public int GetMultiplier(AuctionExperienceFactor factor) => factor switch
        {
            AuctionExperienceFactor.UNITS => settings.units,
            AuctionExperienceFactor.POWER_UPS => settings.powerUps,
            AuctionExperienceFactor.COLLECTION => settings.collection,
            AuctionExperienceFactor.BIG_5 => settings.big5,
            AuctionExperienceFactor.LEGENDARY => settings.rarity.GetValueOrDefault(Rarity.LEGENDARY),
            AuctionExperienceFactor.EPIC => settings.rarity.GetValueOrDefault(Rarity.EPIC),
            AuctionExperienceFactor.RARE => settings.rarity.GetValueOrDefault(Rarity.RARE),
            _ => 1,
        };
    }

    /// <summary>Returns the factor for which an item counts, or NONE if the item gives no experience.</summary>
    static AuctionExperienceFactor GetItemFactor(ItemData item)
    {
        if (item.IsBig5())
            return AuctionExperienceFactor.BIG_5;
        if (item.HasCollection())
            return AuctionExperienceFactor.COLLECTION;

        return item.rarity switch
        {
            Rarity.RARE => AuctionExperienceFactor.RARE,
            Rarity.EPIC => AuctionExperienceFactor.EPIC,
            Rarity.LEGENDARY => AuctionExperienceFactor.LEGENDARY,
            _ => AuctionExperienceFactor.NONE,
        };
    }
}
