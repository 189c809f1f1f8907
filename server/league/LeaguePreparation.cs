namespace Vantor.Server;

/// <summary>Who begins later is in the middle of a week of the league, and could do better in it. Between two weeks he waits for the next.</summary>
public sealed class LeaguePreparation : IPreparation
{
    /// <summary>Draws so often to come near a place.</summary>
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
        // some boxes still wait
        player.Get<PlayerMilestonesNetworthData>().collectedLevels = [.. Enumerable.Range(1, player.Status.highestLevelNetworth).Where(static level => level % 7 != 3)];
    }

    /// <summary>Shows finds that are just enough for a place; a better one lies at home.</summary>
    static void Show(Player player, LeagueGroup group, LeagueGroups groups, int place, Settings settings, DateTime now)
    {
        var (scoring, amount) = (groups.ScoringBy(group.rules), group.rules.scoreItemAmount);
        var scores = group.Rank(now).FindAll(one => one.Member.id != player.Id).ConvertAll(static one => one.Score);
        // what auctions bring, seen by the college
        var rivals = new Rivals(settings);
        var finds = settings.Get<DatabaseItemsScriptable>().items.Where(static kind => !kind.Data.isRelicItem).Select(kind => Items.Complete(new() { itemConfigId = kind.Data.id }, settings, now)).ToArray();
        foreach (var item in finds)
            rivals.Restore(item, player.Chance);
        finds = [.. finds.Where(scoring.IsValid).OrderBy(scoring.Of)];
        var (best, most) = (Array.Empty<RuntimeItemData>(), 0);
        for (var tries = 0; tries < Tries; tries++)
        {
            // from a part of all, so that each sum can come
            var from = player.Chance.Next(finds.Length - amount);
            var choice = finds[from..player.Chance.Next(from + amount, finds.Length)];
            player.Chance.Shuffle(choice);
            Array.Resize(ref choice, amount);
            if (scoring.Of(choice) is var score && score > most && score <= scores[place - 2])
                (best, most) = (choice, score);
        }
        // on a week's first day hardly anybody has shown anything yet
        if (best.Length == 0)
            best = finds[..amount];
        var shown = player.Get<PlayerLeague>().shown = [.. best.Select((item, index) => new SlotLeagueData { slotNumber = index + 1, item = item })];
        player.Inventory.itemsData.Add(finds.First(find => scoring.Of(find) > best.Min(scoring.Of) && !best.Contains(find)));
        group.members.Find(member => member.id == player.Id)!.finds =
            shown.ConvertAll(slot => new LeagueGroup.ShownFind { since = now, slotNumber = slot.slotNumber, score = scoring.Of(slot.item!), item = slot.item!.Copy() });
    }
}
