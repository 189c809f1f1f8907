namespace Vantor.Server;

/// <summary>Assigns players to league groups, and creates new groups.</summary>
public sealed class LeagueGroups(Settings settings, LeagueTable table)
{
    const int MostAcquaintances = 10;

    readonly Rivals rivals = new(settings);

    public LeagueScore ScoringBy(SettingsLeagueData rules) => new(rules.seasonModifier, settings.Economy,
        settings.Get<SettingsFeatureTogglesScriptable>().Data.IsFeatureEnabled(FeatureToggle.ALLOW_ASSEMBLED_ITEMS_LEAGUE));

    /// <summary>Adds the player to a group of this week and division. In a full group, replaces the made-up member with the lowest score.</summary>
    /// <returns>The id of the group.</returns>
    public string Join(Player player, LeagueWeek week, DivisionData division, DateTime now)
    {
        for (var number = 1; ; number++)
        {
            var id = $"{week.Id}/{division.order}/{number}";
            var group = player.World.Find<LeagueGroup>(id) ?? Found(player, id, week, division, now);
            if (group.Rank(now).FindLast(static one => !one.Member.isReal).Member is not { } last)
                continue;
            if (group.members.Count >= division.groupSize)
                group.members.Remove(last);
            group.members.Add(new() { id = player.Id, isReal = true });
            return id;
        }
    }

    /// <summary>Creates a group of made-up members: some from the player's last group, and others who fit the division. Doesn't depend on how good the player
    /// is.</summary>
    LeagueGroup Found(Player player, string id, LeagueWeek week, DivisionData division, DateTime now)
    {
        var group = player.World.Get<LeagueGroup>(id);
        group.rules = week.FindRules(settings);
        (group.divisionOrder, group.end) = (division.order, week.EndBy(group.rules));
        var (row, scoring) = (Array.Find(table.rivals, row => row.division == division.order)!, ScoringBy(group.rules));
        List<Person> people = [.. player.Get<PlayerLeague>().acquaintances.Select(settings.People.Find).OfType<Person>()
            .Where(person => row.Fits(person.LevelAt(now), person.Auctions)).Take(MostAcquaintances)];
        people.AddRange(settings.People.Choose(division.groupSize - people.Count, row.fromLevel..row.toLevel, row.fewestAuctions..row.mostAuctions, player.Chance, now,
            people.Select(static person => person.Id).ToHashSet()));
        foreach (var person in people)
        {
            var ends = person.FindAuctions(week.Start.Date).Where(end => end >= week.Start && end < group.end);
            group.members.Add(new() { id = person.Id, finds = rivals.Play(person.LevelAt(now), ends, scoring, group.rules.scoreItemAmount, player.Chance) });
        }
        return group;
    }
}
