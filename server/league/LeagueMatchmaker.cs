namespace Vantor.Server;

/// <summary>Assigns players to league groups, and creates new groups.</summary>
public sealed class LeagueMatchmaker(Settings settings, LeagueBotSettings botSettings)
{
    const int MaxReturningBots = 10;

    readonly BotLeagueSimulator leagueSimulator = new(settings);

    public LeagueScoreCalculator CreateScoreCalculator(SettingsLeagueData rules) => new(rules.seasonModifier, settings.Economy,
        settings.Get<SettingsFeatureTogglesScriptable>().Data.IsFeatureEnabled(FeatureToggle.ALLOW_ASSEMBLED_ITEMS_LEAGUE));

    /// <summary>Adds the player to a group of this week and division. In a full group, the player replaces the made-up member with the lowest score.</summary>
    /// <returns>The id of the group.</returns>
    public string JoinGroupAndGetId(Player player, LeagueWeek week, DivisionData division, DateTime now)
    {
        for (var number = 1; ; number++)
        {
            var id = $"{week.Id}/{division.order}/{number}";
            var group = player.SharedRecords.Find<LeagueGroupRecord>(id) ?? CreateGroup(player, id, week, division, now);
            if (group.GetRanking(now).FindLast(static one => !one.Member.isReal).Member is not { } lowestBot)
                continue;
            if (group.members.Count >= division.groupSize)
                group.members.Remove(lowestBot);
            group.members.Add(new() { id = player.Id, isReal = true });
            return id;
        }
    }

    /// <summary>Creates a group of made-up members. Some are from the player's last group, and the others fit the division. The player's own strength doesn't
    /// matter.</summary>
    LeagueGroupRecord CreateGroup(Player player, string groupId, LeagueWeek week, DivisionData division, DateTime now)
    {
        var group = player.SharedRecords.GetOrCreate<LeagueGroupRecord>(groupId);
        group.rules = week.GetRules(settings);
        (group.divisionOrder, group.end) = (division.order, week.GetEnd(group.rules));
        var range = Array.Find(botSettings.rivals, range => range.division == division.order)!;
        var scoreCalculator = CreateScoreCalculator(group.rules);
        List<BotPlayer> bots = [.. player.Get<PlayerLeagueRecord>().acquaintances.Select(settings.Bots.FindBot).OfType<BotPlayer>()
            .Where(bot => range.IncludesBot(bot.GetLevel(now), bot.AuctionsPerWeek)).Take(MaxReturningBots)];
        bots.AddRange(settings.Bots.PickRandomBots(division.groupSize - bots.Count,
            range.fromLevel..range.toLevel, range.fewestAuctions..range.mostAuctions, player.Random, now,
            bots.Select(static bot => bot.Id).ToHashSet()));
        foreach (var bot in bots)
        {
            var auctionEnds = bot.GetAuctionTimes(week.Start.Date).Where(time => time >= week.Start && time < group.end);
            group.members.Add(
                new()
                {
                    id = bot.Id,
                    finds = leagueSimulator.SimulateWeek(bot.GetLevel(now), auctionEnds, scoreCalculator, group.rules.scoreItemAmount, player.Random),
                });
        }

        return group;
    }
}
