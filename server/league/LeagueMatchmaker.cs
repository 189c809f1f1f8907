namespace Vantor.Server;

/// <summary>Assigns players to league groups, and creates new groups.</summary>
public sealed class LeagueMatchmaker(Settings settings, LeagueBotSettings botSettings)
{
    /// <summary>How many made-up players from the player's last group can be in the next group again.</summary>
    const int MaxReturningBots = 10;

    readonly BotLeagueSimulator leagueSimulator = new(settings);

    /// <summary>Creates the calculator for the scores of items in a league week with these rules.</summary>
    public LeagueScoreCalculator CreateScoreCalculator(SettingsLeagueData rules)
    {
        var allowsVehicles = settings.Get<SettingsFeatureTogglesScriptable>().Data.IsFeatureEnabled(FeatureToggle.ALLOW_ASSEMBLED_ITEMS_LEAGUE);
        return new(rules.seasonModifier, settings.Economy, allowsVehicles);
    }

    /// <summary>Adds the player to a group of this week and division. In a full group, the player replaces the made-up member with the lowest score.</summary>
    /// <returns>The id of the group.</returns>
    public string JoinGroupAndGetId(Player player, LeagueWeek week, DivisionData division, DateTime now)
    {
        for (var groupNumber = 1; ; groupNumber++)
        {
            var groupId = $"{week.Id}/{division.order}/{groupNumber}";
            var group = player.SharedRecords.Find<LeagueGroupRecord>(groupId) ?? CreateGroup(player, groupId, week, division, now);

            // if all members are real players, tries the next group
            var lowestBot = FindLowestBot(group, now);
            if (lowestBot is null)
                continue;

            if (group.members.Count >= division.groupSize)
                group.members.Remove(lowestBot);
            group.members.Add(new() { id = player.Id, isReal = true });
            return groupId;
        }
    }

    /// <summary>Returns the made-up member with the lowest score; null if the group has only real players.</summary>
    static LeagueGroupRecord.LeagueMember? FindLowestBot(LeagueGroupRecord group, DateTime now) =>
        group.GetRanking(now).FindLast(static ranked => !ranked.Member.isReal)?.Member;

    /// <summary>Creates a group of made-up members, and simulates which items they will show during the week.</summary>
    LeagueGroupRecord CreateGroup(Player player, string groupId, LeagueWeek week, DivisionData division, DateTime now)
    {
        var group = player.SharedRecords.GetOrCreate<LeagueGroupRecord>(groupId);
        group.rules = week.GetRules(settings);
        group.divisionOrder = division.order;
        group.end = week.GetEnd(group.rules);

        var scoreCalculator = CreateScoreCalculator(group.rules);
        foreach (var bot in PickBots(player, division, now))
        {
            // the league week starts later and ends earlier than the calendar week, so some auctions aren't part of it
            var monday = week.Start.Date;
            var auctionEnds = bot.GetAuctionTimes(monday).Where(time => time >= week.Start && time < group.end);
            var shownItems = leagueSimulator.SimulateWeek(bot.GetLevel(now), auctionEnds, scoreCalculator, group.rules.scoreItemAmount, player.Random);
            group.members.Add(new() { id = bot.Id, finds = shownItems });
        }

        return group;
    }

    /// <summary>Chooses the made-up members of a new group. Some are from the player's last group, and the others are random. All of them fit the division; the
    /// player's own strength doesn't matter.</summary>
    List<BotPlayer> PickBots(Player player, DivisionData division, DateTime now)
    {
        var eligibility = Array.Find(botSettings.rivals, entry => entry.division == division.order)!;

        var returningBots = player.Get<PlayerLeagueRecord>().acquaintances
            .Select(settings.Bots.FindBot)
            .OfType<BotPlayer>() // leaves out made-up players who no longer exist
            .Where(bot => eligibility.IncludesBot(bot.GetLevel(now), bot.AuctionsPerWeek))
            .Take(MaxReturningBots)
            .ToList();

        var newBots = settings.Bots.PickRandomBots(
            count: division.groupSize - returningBots.Count,
            levelRange: eligibility.fromLevel..eligibility.toLevel,
            auctionsPerWeekRange: eligibility.fewestAuctions..eligibility.mostAuctions,
            player.Random,
            now,
            excludedIds: returningBots.Select(static bot => bot.Id).ToHashSet());

        return [.. returningBots, .. newBots];
    }
}
