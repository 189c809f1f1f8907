using System.Globalization;

namespace Vantor.Server;

/// <summary>One week of the league. It starts with the daily reset on Monday.</summary>
/// <param name="Start">The time of the daily reset at which the week starts, in UTC.</param>
public readonly record struct LeagueWeek(DateTime Start)
{
    /// <summary>Returns the league week that contains the given time. A week lasts until the daily reset on the next Monday.</summary>
    public static LeagueWeek GetCurrent(DateTime now, Settings settings)
    {
        // before the daily reset, it is still yesterday in the league
        var resetHour = settings.Get<SettingsGlobalGameplayScriptable>().Data.dailyResetUtcHour;
        var today = now.AddHours(-resetHour).Date;
        var daysSinceMonday = ((int)today.DayOfWeek + 6) % 7;
        return new(today.AddDays(-daysSinceMonday).AddHours(resetHour));
    }

    public LeagueWeek NextWeek => new(Start.AddDays(7));

    /// <summary>The number of the week in the year, from 1. It decides which bonus the week has.</summary>
    public int WeekOfYear => ISOWeek.GetWeekOfYear(Start);

    public string Id => $"league_{ISOWeek.GetYear(Start)}_{WeekOfYear:00}";

    public DateTime GetEnd(SettingsLeagueData rules) => Start.AddHours(rules.activeTimeHours);

    /// <summary>Returns a copy of the league's rules, with the bonus of this week only.</summary>
    public SettingsLeagueData GetRules(Settings settings)
    {
        var rulesAsJson = GameJson.Serialize(settings.Get<SettingsLeagueScriptable>().Data);
        var rules = GameJson.Deserialize<SettingsLeagueData>(rulesAsJson)!;
        rules.OderDivisions();

        var bonusOfWeek = rules.GetSeasonModifier(WeekOfYear);
        rules.seasonModifier = bonusOfWeek;
        rules.seasonModifiers = [];
        return rules;
    }
}
