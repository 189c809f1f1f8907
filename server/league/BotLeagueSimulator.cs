namespace Vantor.Server;

/// <summary>Simulates a league week for made-up players: which items they win in their auctions, and when they show them.</summary>
public sealed class BotLeagueSimulator(Settings settings)
{
    /// <summary>The probability that a made-up player wins a unit.</summary>
    const double Won = 0.5;

    readonly AuctionLotFactory lots = new(settings);
    readonly SettingsAuctionData[] auctions = [.. settings.Get<DatabaseAuctionsScriptable>().auctions
        .Where(static auction => auction.IsOnRoad && auction.gameplayType == GameplayType.CLASSIC).OrderBy(static auction => auction.suggestPrice)];

    /// <summary>Returns the items that a made-up player shows during the week. Leaves out items that are never among the best.</summary>
    public List<LeagueGroupRecord.ShownItem> SimulateWeek(int level, IEnumerable<DateTime> ends, LeagueScoreCalculator counting, int amount, Random random)
    {
        var auction = Array.FindLast(auctions, auction => Math.Max(1, auction.GetLevel()) <= level) ?? auctions[0];
        var (shown, best) = (new List<LeagueGroupRecord.ShownItem>(), new List<LeagueGroupRecord.ShownItem>());
        foreach (var end in ends)
            foreach (var unit in lots.Create(auction, level, random, end).units)
                if (random.NextDouble() < Won)
                    foreach (var item in unit.items)
                        Show(item, end);
        return shown;

        void Show(RuntimeItemData item, DateTime now)
        {
            RestoreItem(item, random);
            var find = new LeagueGroupRecord.ShownItem { since = now, score = counting.GetScore(item), item = item };
            if (!counting.IsValid(item))
                return;
            var rival = best.Find(one => one.item.itemConfigId == item.itemConfigId) ?? (best.Count < amount ? null : best.MinBy(static one => one.score));
            if (rival?.score >= find.score)
                return;
            best.Remove(rival!);
            best.Add(find);
            shown.Add(find);
        }
    }

    /// <summary>Makes an item clean, repaired and appraised, and updates its price.</summary>
    public void RestoreItem(RuntimeItemData item, Random random)
    {
        item.state = ItemState.NORMAL;
        if (item.GetAppraisalStatus(settings.Economy) == AppraisalStatus.UNAPPRAISED)
            item.appraisalStatus = random.PickWeighted([.. settings.Get<SettingsCollegeScriptable>().Data.resultChances], static one => one.Value).Key;
        settings.Get<DatabaseItemsScriptable>().UpdateValue(item);
    }
}
