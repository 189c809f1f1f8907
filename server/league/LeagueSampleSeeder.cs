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
        var (divisionOrder, position) = progress == SamplePlayerProgress.Full ? (6, 20) : (2, 9);
        var league = player.Get<PlayerLeagueRecord>();
        var week = LeagueWeek.GetCurrent(now, settings);
        var matchmaker = new LeagueMatchmaker(settings, LeagueBotSettings.ReadSettings(settings));
        var division = week.GetRules(settings).GetDivisionByOrder(divisionOrder)!;
        league.divisionOrder = divisionOrder;
        player.Status.leagueNetWorth = division.networth;
        if (now < week.GetEnd(settings.Get<SettingsLeagueScriptable>().Data))
        {
            league.groupId = matchmaker.JoinGroupAndGetId(player, week, division, now);
            league.leagueId = week.Id;
            ShowItems(player, player.SharedRecords.Find<LeagueGroupRecord>(league.groupId)!, matchmaker, position, settings, now);
        }

        player.UpdateNetWorth(settings);

        // leaves the rewards of some net worth levels uncollected
        player.Get<PlayerMilestonesNetworthData>().collectedLevels =
            [.. Enumerable.Range(1, player.Status.highestLevelNetworth).Where(static level => level % 7 != 3)];
    }

    /// <summary>
    /// Lets the sample player show items whose total score gives the wanted position in the league group. Also adds a better item to the storage, so that the
    /// player can improve this score.
    /// </summary>
    static void ShowItems(Player player, LeagueGroupRecord group, LeagueMatchmaker matchmaker, int position, Settings settings, DateTime now)
    {
        var scoreCalculator = matchmaker.CreateScoreCalculator(group.rules);
        var itemCount = group.rules.scoreItemAmount;
        var scores = group.GetRanking(now).FindAll(one => one.Member.id != player.Id).ConvertAll(static one => one.Score);
        var simulator = new BotLeagueSimulator(settings);
        var items = settings.Get<DatabaseItemsScriptable>().items.Where(static kind => !kind.Data.isRelicItem)
            .Select(kind => ItemFactory.InitializeNewItem(new() { itemConfigId = kind.Data.id }, settings, now)).ToArray();

        // repairs and appraises the items, because players also do this before they show an item in the league
        foreach (var item in items)
            simulator.RepairAndAppraiseItem(item, player.Random);
        items = [.. items.Where(scoreCalculator.CanEnterLeague).OrderBy(scoreCalculator.GetScore)];
        var bestSelection = Array.Empty<RuntimeItemData>();
        var bestScore = 0;
        for (var tries = 0; tries < MaxTries; tries++)
        {
            // takes the items from a random part of the list, which is sorted by score, so that high and low total scores are possible
            var start = player.Random.Next(items.Length - itemCount);
            var selection = items[start..player.Random.Next(start + itemCount, items.Length)];
            player.Random.Shuffle(selection);
            Array.Resize(ref selection, itemCount);
            if (scoreCalculator.GetScore(selection) is var score && score > bestScore && score <= scores[position - 2])
            {
                bestSelection = selection;
                bestScore = score;
            }
        }

        // If no selection has a score low enough for the wanted position, uses the items with the lowest scores. This happens on the first day of a
        // week, when the other members still have low scores.
        if (bestSelection.Length == 0)
            bestSelection = items[..itemCount];
        var shownSlots = player.Get<PlayerLeagueRecord>().shown =
            [.. bestSelection.Select((item, index) => new SlotLeagueData { slotNumber = index + 1, item = item })];
        player.Inventory.itemsData.Add(items.First(
            item => scoreCalculator.GetScore(item) > bestSelection.Min(scoreCalculator.GetScore) && !bestSelection.Contains(item)));
        group.members.Find(member => member.id == player.Id)!.finds =
            shownSlots.ConvertAll(slot => new LeagueGroupRecord.ExhibitedLeagueItem
            {
                since = now,
                slotNumber = slot.slotNumber,
                score = scoreCalculator.GetScore(slot.item!),
                item = slot.item!.Copy(),
            });
    }
}
