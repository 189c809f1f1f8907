using System.Globalization;

namespace Vantor.Server;

/// <summary>One week of the league, from Monday's daily reset on.</summary>
/// <param name="Start">That moment.</param>
public readonly record struct LeagueWeek(DateTime Start)
{
    /// <summary>The last week that has begun.</summary>
    public static LeagueWeek At(DateTime now, Settings settings)
    {
        var reset = settings.Get<SettingsGlobalGameplayScriptable>().Data.dailyResetUtcHour;
        var today = now.AddHours(-reset).Date;
        return new(today.AddDays(-((int)today.DayOfWeek + 6) % 7).AddHours(reset));
    }

    public LeagueWeek Next => new(Start.AddDays(7));

    /// <summary>The week of the year.</summary>
    public int Season => ISOWeek.GetWeekOfYear(Start);

    public string Id => $"league_{ISOWeek.GetYear(Start)}_{Season:00}";

    public DateTime EndBy(SettingsLeagueData rules) => Start.AddHours(rules.activeTimeHours);

    /// <summary>The rules of this week, with its bonus.</summary>
    public SettingsLeagueData FindRules(Settings settings)
    {
        var rules = GameJson.Read<SettingsLeagueData>(GameJson.Write(settings.Get<SettingsLeagueScriptable>().Data))!;
        rules.OderDivisions();
        rules.seasonModifier = rules.GetSeasonModifier(Season);
        rules.seasonModifiers = [];
        return rules;
    }
}
