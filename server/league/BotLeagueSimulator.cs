namespace Vantor.Server;

/// <summary>Simulates a league week for made-up players: which items they win in their auctions, and when they show these items in the league.</summary>
public sealed class BotLeagueSimulator(Settings settings)
{
    /// <summary>The probability that a made-up player wins a storage unit in an auction.</summary>
    const double WinProbability = 0.5;

    readonly AuctionLotFactory lotFactory = new(settings);
    readonly SettingsAuctionData[] auctions = [.. settings.Get<DatabaseAuctionsScriptable>().auctions
        .Where(static auction => auction.IsOnCoastRoad && auction.gameplayType == GameplayType.CLASSIC).OrderBy(static auction => auction.suggestPrice)];

    /// <summary>Returns the items that a made-up player shows during the week. Leaves out items that are never among the player's best ones.</summary>
    public List<LeagueGroupRecord.ExhibitedLeagueItem> SimulateWeek(
        int level, IEnumerable<DateTime> auctionEnds, LeagueScoreCalculator scoreCalculator, int itemsToShow, Random random)
    {
        var auction = Array.FindLast(auctions, auction => Math.Max(1, auction.GetLevel()) <= level) ?? auctions[0];
        var shownItems = new List<LeagueGroupRecord.ExhibitedLeagueItem>();
        var bestItems = new List<LeagueGroupRecord.ExhibitedLeagueItem>();
        foreach (var auctionEnd in auctionEnds)
            foreach (var unit in lotFactory.CreateLot(auction, level, random, auctionEnd).units)
                if (random.NextDouble() < WinProbability)
                    foreach (var item in unit.items)
                        ShowIfBetter(item, auctionEnd);
        return shownItems;

        void ShowIfBetter(RuntimeItemData item, DateTime now)
        {
            RepairAndAppraiseItem(item, random);
            var newItem = new LeagueGroupRecord.ExhibitedLeagueItem { since = now, score = scoreCalculator.GetScore(item), item = item };
            if (!scoreCalculator.CanEnterLeague(item))
                return;

            var replacedItem = bestItems.Find(one => one.item.itemConfigId == item.itemConfigId)
                ?? (bestItems.Count < itemsToShow ? null : bestItems.MinBy(static one => one.score));
            if (replacedItem?.score >= newItem.score)
                return;

            bestItems.Remove(replacedItem!);
            bestItems.Add(newItem);
            shownItems.Add(newItem);
        }
    }

    /// <summary>Makes an item clean, repaired and appraised, and updates its price.</summary>
    public void RepairAndAppraiseItem(RuntimeItemData item, Random random)
    {
        item.state = ItemState.NORMAL;
        if (item.GetAppraisalStatus(settings.Economy) == AppraisalStatus.UNAPPRAISED)
            item.appraisalStatus = random.PickWeighted([.. settings.Get<SettingsCollegeScriptable>().Data.resultChances], static one => one.Value).Key;
        settings.Get<DatabaseItemsScriptable>().UpdateValue(item);
    }
}
