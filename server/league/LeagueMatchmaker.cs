namespace Vantor.Server;

/// <summary>Assigns players to league groups, and creates new groups.</summary>
public sealed class LeagueMatchmaker(Settings settings, LeagueBotSettings table)
{
    const int MostAcquaintances = 10;

    readonly BotLeagueSimulator rivals = new(settings);

    public LeagueScoreCalculator CreateScoring(SettingsLeagueData rules) => new(rules.seasonModifier, settings.Economy,
        settings.Get<SettingsFeatureTogglesScriptable>().Data.IsFeatureEnabled(FeatureToggle.ALLOW_ASSEMBLED_ITEMS_LEAGUE));

    /// <summary>Adds the player to a group of this week and division. In a full group, replaces the made-up member with the lowest score.</summary>
    /// <returns>The id of the group.</returns>
    public string JoinGroup(Player player, LeagueWeek week, DivisionData division, DateTime now)
    {
        for (var number = 1; ; number++)
        {
            var id = $"{week.Id}/{division.order}/{number}";
            var group = player.SharedRecords.Find<LeagueGroupRecord>(id) ?? CreateGroup(player, id, week, division, now);
            if (group.GetRanking(now).FindLast(static one => !one.Member.isReal).Member is not { } last)
                continue;
            if (group.members.Count >= division.groupSize)
                group.members.Remove(last);
            group.members.Add(new() { id = player.Id, isReal = true });
            return id;
        }
    }

    /// <summary>Creates a group of made-up members: some from the player's last group, and others who fit the division. Doesn't depend on how good the player
    /// is.</summary>
    LeagueGroupRecord CreateGroup(Player player, string id, LeagueWeek week, DivisionData division, DateTime now)
    {
        var group = player.SharedRecords.Get<LeagueGroupRecord>(id);
        group.rules = week.GetRules(settings);
        (group.divisionOrder, group.end) = (division.order, week.GetEnd(group.rules));
        var (row, scoring) = (Array.Find(table.rivals, row => row.division == division.order)!, CreateScoring(group.rules));
        List<BotPlayer> people = [.. player.Get<LeagueRecord>().acquaintances.Select(settings.Bots.Find).OfType<BotPlayer>()
            .Where(bot => row.Fits(bot.GetLevel(now), bot.AuctionsPerWeek)).Take(MostAcquaintances)];
        people.AddRange(settings.Bots.PickRandom(division.groupSize - people.Count,
            row.fromLevel..row.toLevel, row.fewestAuctions..row.mostAuctions, player.Random, now,
            people.Select(static bot => bot.Id).ToHashSet()));
        foreach (var bot in people)
        {
            var ends = bot.GetAuctionTimes(week.Start.Date).Where(end => end >= week.Start && end < group.end);
            group.members.Add(
                new() { id = bot.Id, finds = rivals.SimulateWeek(bot.GetLevel(now), ends, scoring, group.rules.scoreItemAmount, player.Random) });
        }
        return group;
    }
}
