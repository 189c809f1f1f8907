namespace Vantor.Server;

/// <summary>Simulates a league week for made-up players: which items they win in their auctions, and when they show these items in the league.</summary>
public sealed class BotLeagueSimulator(Settings settings)
{
    /// <summary>The probability that a made-up player wins a storage unit in an auction.</summary>
    const double WinProbability = 0.5;

    readonly AuctionLotFactory lotFactory = new(settings);

    /// <summary>The auctions in which made-up players take part, the cheapest first.</summary>
    readonly SettingsAuctionData[] auctions =
    [
        .. settings.Get<DatabaseAuctionsScriptable>().auctions
            .Where(static auction => auction.IsOnMainTrail && auction.gameplayType == GameplayType.CLASSIC)
            .OrderBy(static auction => auction.suggestPrice)
    ];

    /// <summary>Returns the items that a made-up player shows during the week. Leaves out items that are never among the player's best ones.</summary>
    public List<LeagueGroupRecord.ExhibitedLeagueItem> SimulateWeek(
        int level, IEnumerable<DateTime> auctionEnds, LeagueScoreCalculator scoreCalculator, int itemsToShow, Random random)
    {
        var auction = Array.FindLast(auctions, auction => Math.Max(1, auction.GetLevel()) <= level) ?? auctions[0];
        var itemsOfWeek = new List<LeagueGroupRecord.ExhibitedLeagueItem>();
        var currentBestItems = new List<LeagueGroupRecord.ExhibitedLeagueItem>();
        foreach (var auctionEnd in auctionEnds)
        {
            var lot = lotFactory.CreateLot(auction, level, random, auctionEnd);
            foreach (var unit in lot.units)
            {
                var hasWonUnit = random.NextDouble() < WinProbability;
                if (hasWonUnit)
                    ShowBetterItems(unit, auctionEnd);
            }
        }

        return itemsOfWeek;

        // shows those of the won items that are better than the items shown so far
        void ShowBetterItems(AuctionUnitData wonUnit, DateTime auctionEnd)
        {
            foreach (var item in wonUnit.items)
            {
                RepairAndAppraiseItem(item, random);
                if (!scoreCalculator.CanEnterLeague(item))
                    continue;

                var newItem = new LeagueGroupRecord.ExhibitedLeagueItem { since = auctionEnd, score = scoreCalculator.GetScore(item), item = item };
                if (TryAddToBestItems(currentBestItems, newItem, maxCount: itemsToShow))
                    itemsOfWeek.Add(newItem);
            }
        }
    }

    /// <summary>Adds an item to a player's best ones. It replaces the item of the same type or, if the list is full, the one with the lowest score.</summary>
    /// <returns>False if the new item isn't better than the one that it would replace.</returns>
    static bool TryAddToBestItems(
        List<LeagueGroupRecord.ExhibitedLeagueItem> bestItems, LeagueGroupRecord.ExhibitedLeagueItem newItem, int maxCount)
    {
        var replacedItem = bestItems.Find(shown => shown.item.itemConfigId == newItem.item.itemConfigId);
        if (replacedItem is null && bestItems.Count >= maxCount)
            replacedItem = bestItems.MinBy(static shown => shown.score);

        if (replacedItem is not null)
        {
            if (replacedItem.score >= newItem.score)
                return false;

            bestItems.Remove(replacedItem);
        }

        bestItems.Add(newItem);
        return true;
    }

    /// <summary>Makes an item clean, repaired and appraised, and updates its price.</summary>
    public void RepairAndAppraiseItem(RuntimeItemData item, Random random)
    {
        item.state = ItemState.NORMAL;
        var needsAppraisal = item.GetAppraisalStatus(settings.Economy) == AppraisalStatus.UNAPPRAISED;
        if (needsAppraisal)
        {
            var resultChances = settings.Get<SettingsCollegeScriptable>().Data.resultChances;
            item.appraisalStatus = random.PickWeighted([.. resultChances.Keys], result => resultChances[result]);
        }

        settings.Get<DatabaseItemsScriptable>().UpdateValue(item);
    }
}
