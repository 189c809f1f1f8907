namespace Vantor.Server;

/// <summary>Registers sample players for the league, and chooses the items that they show there.
/// In the pause between two league weeks, they only get a division.</summary>
// the monuments and the larger flea market are added first, because they raise the player's net worth, which is calculated here
[RunsAfter(typeof(DecorationSampleSeeder), typeof(FleaMarketSampleSeeder))]
public sealed class LeagueSampleSeeder : ISampleSeeder
{
    /// <summary>How many random selections of items are tried, to find one that gives a sample player the wanted rank in the league.</summary>
    const int MaxTries = 5000;

    public void AddSampleData(Player player, SamplePlayerProgress progress, Settings settings, DateTime now)
    {
        // a player with full progress is in the highest division, but not among the best players there
        var isFull = progress == SamplePlayerProgress.Full;
        var divisionOrder = isFull ? 6 : 2;
        var positionInGroup = isFull ? 20 : 9;

        // the division also adds to the player's net worth
        var week = LeagueWeek.GetCurrent(now, settings);
        var division = week.GetRules(settings).GetDivisionByOrder(divisionOrder)!;
        player.Get<PlayerLeagueRecord>().divisionOrder = divisionOrder;
        player.Status.leagueNetWorth = division.networth;

        var isPause = now >= week.GetEnd(settings.Get<SettingsLeagueScriptable>().Data);
        if (!isPause)
            JoinLeague(player, week, division, positionInGroup, settings, now);

        player.UpdateNetworth(settings);
        CollectMostNetworthRewards(player);
    }

    /// <summary>Marks the rewards of most net worth levels as collected. The others can be tried out.</summary>
    static void CollectMostNetworthRewards(Player player)
    {
        var reachedLevels = Enumerable.Range(1, player.Status.highestLevelNetworth);
        player.Get<PlayerMilestonesNetworthData>().collectedLevels = [.. reachedLevels.Where(static level => level % 7 != 3)];
    }

    /// <summary>Adds the sample player to a league group, and shows items whose total score gives the wanted position there.</summary>
    static void JoinLeague(Player player, LeagueWeek week, DivisionData division, int position, Settings settings, DateTime now)
    {
        var league = player.Get<PlayerLeagueRecord>();
        var matchmaker = new LeagueMatchmaker(settings, LeagueBotSettings.ReadSettings(settings));
        league.groupId = matchmaker.JoinGroupAndGetId(player, week, division, now);
        league.leagueId = week.Id;

        var group = player.SharedRecords.Find<LeagueGroupRecord>(league.groupId)!;
        var scoreCalculator = matchmaker.CreateScoreCalculator(group.rules);
        var possibleItems = CreateItemsForLeague(player, scoreCalculator, settings, now);

        // the player's score must be just below that of the rival who is one position better
        var rivals = group.GetRanking(now).FindAll(ranked => ranked.Member.id != player.Id);
        var rivalAbovePlayer = rivals.Take(position - 1).Last();
        var shownItems = FindBestSelection(possibleItems, group.rules.scoreItemAmount, maxScore: rivalAbovePlayer.Score, scoreCalculator, player.Random);
        league.shown = [.. shownItems.Select(static (item, index) => new SlotLeagueData { slotNumber = index + 1, item = item })];
        group.SetItemsOfPlayer(player.Id, league.shown, scoreCalculator, now);

        AddBetterItemToStorage(player, possibleItems, shownItems, scoreCalculator);
    }

    /// <summary>Gives the player an item that could replace a shown one and improve the score.</summary>
    static void AddBetterItemToStorage(
        Player player, RuntimeItemData[] possibleItems, RuntimeItemData[] shownItems, LeagueScoreCalculator scoreCalculator)
    {
        var lowestShownScore = shownItems.Min(scoreCalculator.GetScore);
        var betterItem = possibleItems.First(item => scoreCalculator.GetScore(item) > lowestShownScore && !shownItems.Contains(item));
        player.Inventory.itemsData.Add(betterItem);
    }

    /// <summary>Creates an item of each type that is allowed in the league, and sorts them by score.</summary>
    static RuntimeItemData[] CreateItemsForLeague(Player player, LeagueScoreCalculator scoreCalculator, Settings settings, DateTime now)
    {
        var itemTypes = settings.Get<DatabaseItemsScriptable>().items.Where(static item => !item.Data.isRelicItem);
        var items = itemTypes.Select(type => ItemFactory.InitializeNewItem(new() { itemConfigId = type.Data.id }, settings, now)).ToArray();

        // repairs and appraises the items, because players also do this before they show an item in the league
        var simulator = new BotLeagueSimulator(settings);
        foreach (var item in items)
            simulator.RepairAndAppraiseItem(item, player.Random);

        return [.. items.Where(scoreCalculator.CanEnterLeague).OrderBy(scoreCalculator.GetScore)];
    }

    /// <summary>Tries random selections of items, and returns the one with the highest total score up to the given limit.</summary>
    /// <param name="items">The items to choose from, sorted by score.</param>
    static RuntimeItemData[] FindBestSelection(
        RuntimeItemData[] items, int itemCount, int maxScore, LeagueScoreCalculator scoreCalculator, Random random)
    {
        RuntimeItemData[]? bestSelection = null;
        var bestScore = 0;
        for (var tries = 0; tries < MaxTries; tries++)
        {
            // takes the items from a random part of the list, so that high and low total scores are possible
            var start = random.Next(items.Length - itemCount);
            var end = random.Next(start + itemCount, items.Length);
            var selection = items[start..end];
            random.Shuffle(selection);
            Array.Resize(ref selection, itemCount);

            var score = scoreCalculator.GetScore(selection);
            if (score > bestScore && score <= maxScore)
            {
                bestSelection = selection;
                bestScore = score;
            }
        }

        // If all selections exceed the limit, uses the items with the lowest scores. This happens on the first day of a week, when the other members still
        // have low scores.
        return bestSelection ?? items[..itemCount];
    }
}
