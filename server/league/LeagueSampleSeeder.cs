namespace Vantor.Server;

/// <summary>Registers sample players for the current league week, with a better item left in their storage. Between two weeks, they have a division but no
/// group.</summary>
public sealed class LeagueSampleSeeder : ISampleSeeder
{
    /// <summary>How many random selections are tried to get near the wanted position.</summary>
    const int Tries = 5000;

    public void Seed(Player player, SampleProgress progress, Settings settings, DateTime now)
    {
        var (order, place) = progress == SampleProgress.Full ? (6, 20) : (2, 9);
        var (own, week) = (player.Get<LeagueRecord>(), LeagueWeek.GetCurrent(now, settings));
        var groups = new LeagueMatchmaker(settings, LeagueBotSettings.Read(settings));
        var division = week.GetRules(settings).GetDivisionByOrder(order)!;
        (own.divisionOrder, player.Status.leagueNetWorth) = (order, division.networth);
        if (now < week.GetEnd(settings.Get<SettingsLeagueScriptable>().Data))
        {
            (own.groupId, own.leagueId) = (groups.JoinGroup(player, week, division, now), week.Id);
            Show(player, player.SharedRecords.Find<LeagueGroupRecord>(own.groupId)!, groups, place, settings, now);
        }

        player.UpdateNetWorth(settings);
        // leaves the rewards of some net worth levels uncollected
        player.Get<PlayerMilestonesNetworthData>().collectedLevels =
            [.. Enumerable.Range(1, player.Status.highestLevelNetworth).Where(static level => level % 7 != 3)];
    }

    /// <summary>Shows items whose score is just enough for a position, and puts a better item into the storage.</summary>
    static void Show(Player player, LeagueGroupRecord group, LeagueMatchmaker groups, int place, Settings settings, DateTime now)
    {
        var (scoring, amount) = (groups.CreateScoring(group.rules), group.rules.scoreItemAmount);
        var scores = group.GetRanking(now).FindAll(one => one.Member.id != player.Id).ConvertAll(static one => one.Score);
        // creates an item of each type as players would show it: repaired and appraised
        var rivals = new BotLeagueSimulator(settings);
        var finds = settings.Get<DatabaseItemsScriptable>().items.Where(static kind => !kind.Data.isRelicItem)
            .Select(kind => ItemFactory.Initialize(new() { itemConfigId = kind.Data.id }, settings, now)).ToArray();
        foreach (var item in finds)
            rivals.RestoreItem(item, player.Random);
        finds = [.. finds.Where(scoring.IsValid).OrderBy(scoring.GetScore)];
        var (best, most) = (Array.Empty<RuntimeItemData>(), 0);
        for (var tries = 0; tries < Tries; tries++)
        {
            // draws from a random part of the sorted items, so that high and low total scores are possible
            var from = player.Random.Next(finds.Length - amount);
            var choice = finds[from..player.Random.Next(from + amount, finds.Length)];
            player.Random.Shuffle(choice);
            Array.Resize(ref choice, amount);
            if (scoring.GetScore(choice) is var score && score > most && score <= scores[place - 2])
                (best, most) = (choice, score);
        }
        // on the first day of a week, the scores of the others may be too low for any selection
        if (best.Length == 0)
            best = finds[..amount];
        var shown = player.Get<LeagueRecord>().shown = [.. best.Select((item, index) => new SlotLeagueData { slotNumber = index + 1, item = item })];
        player.Inventory.itemsData.Add(finds.First(find => scoring.GetScore(find) > best.Min(scoring.GetScore) && !best.Contains(find)));
        group.members.Find(member => member.id == player.Id)!.finds =
            shown.ConvertAll(slot => new LeagueGroupRecord.ShownItem
            {
                since = now,
                slotNumber = slot.slotNumber,
                score = scoring.GetScore(slot.item!),
                item = slot.item!.Copy(),
            });
    }
}
