namespace Vantor.League;

/// <summary>Says which places go up, stay and go down.</summary>
static class LeagueRules
{
    const string KEY_PROMOTES = "this_week_rule_003", KEY_STAY = "this_week_rule_004", KEY_DEMOTES = "this_week_rule_005";

    /// <summary>Three lines; one that concerns nobody is empty.</summary>
    public static string[] DescribeWays(DivisionData division) =>
    [
        Describe(1, division.promotes, KEY_PROMOTES),
        Describe(division.mustStay is >= 1 ? 1 : division.promotes + 1, division.groupSize - division.demotes, KEY_STAY),
        Describe(division.groupSize - division.demotes + 1, division.groupSize, KEY_DEMOTES),
    ];

    static string Describe(int first, int last, string key) => last > first && first >= 1 ? TextFormat.Fill(StringTables.Get(Texts.League, key), first, last) : "";
}
