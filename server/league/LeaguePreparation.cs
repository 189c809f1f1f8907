namespace Vantor.Server;

/// <summary>Registers sample players for the current league week, with a better item left in their storage. Between two weeks, they have a division but no
/// group.</summary>
public sealed class LeaguePreparation : IPreparation
{
    /// <summary>How many random selections are tried to get near the wanted position.</summary>
    const int Tries = 5000;

    public void Prepare(Player player, SampleProgress progress, Settings settings, DateTime now)
    {
        var (order, place) = progress == SampleProgress.Full ? (6, 20) : (2, 9);
        var (own, week) = (player.Get<PlayerLeague>(), LeagueWeek.At(now, settings));
        var groups = new LeagueGroups(settings, LeagueTable.Read(settings));
        var division = week.FindRules(settings).GetDivisionByOrder(order)!;
        (own.divisionOrder, player.Status.leagueNetWorth) = (order, division.networth);
        if (now < week.EndBy(settings.Get<SettingsLeagueScriptable>().Data))
        {
            (own.groupId, own.leagueId) = (groups.Join(player, week, division, now), week.Id);
            Show(player, player.World.Find<LeagueGroup>(own.groupId)!, groups, place, settings, now);
        }

        player.CountNetWorth(settings);
        // leaves the rewards of some net worth levels uncollected
        player.Get<PlayerMilestonesNetworthData>().collectedLevels = [.. Enumerable.Range(1, player.Status.highestLevelNetworth).Where(static level => level % 7 != 3)];
    }

    /// <summary>Shows items whose score is just enough for a position, and puts a better item into the storage.</summary>
    static void Show(Player player, LeagueGroup group, LeagueGroups groups, int place, Settings settings, DateTime now)
    {
        var (scoring, amount) = (groups.ScoringBy(group.rules), group.rules.scoreItemAmount);
        var scores = group.Rank(now).FindAll(one => one.Member.id != player.Id).ConvertAll(static one => one.Score);
        // creates an item of each type as players would show it: repaired and appraised
        var rivals = new Rivals(settings);
        var finds = settings.Get<DatabaseItemsScriptable>().items.Where(static kind => !kind.Data.isRelicItem).Select(kind => Items.Complete(new() { itemConfigId = kind.Data.id }, settings, now)).ToArray();
        foreach (var item in finds)
            rivals.Restore(item, player.Chance);
        finds = [.. finds.Where(scoring.IsValid).OrderBy(scoring.Of)];
        var (best, most) = (Array.Empty<RuntimeItemData>(), 0);
        for (var tries = 0; tries < Tries; tries++)
        {
            // draws from a random part of the sorted items, so that high and low total scores are possible
            var from = player.Chance.Next(finds.Length - amount);
            var choice = finds[from..player.Chance.Next(from + amount, finds.Length)];
            player.Chance.Shuffle(choice);
            Array.Resize(ref choice, amount);
            if (scoring.Of(choice) is var score && score > most && score <= scores[place - 2])
                (best, most) = (choice, score);
        }
        // on the first day of a week, the scores of the others may be too low for any selection
        if (best.Length == 0)
            best = finds[..amount];
        var shown = player.Get<PlayerLeague>().shown = [.. best.Select((item, index) => new SlotLeagueData { slotNumber = index + 1, item = item })];
        player.Inventory.itemsData.Add(finds.First(find => scoring.Of(find) > best.Min(scoring.Of) && !best.Contains(find)));
        group.members.Find(member => member.id == player.Id)!.finds =
            shown.ConvertAll(slot => new LeagueGroup.ShownFind { since = now, slotNumber = slot.slotNumber, score = scoring.Of(slot.item!), item = slot.item!.Copy() });
    }
}
