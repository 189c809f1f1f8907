namespace Vantor.League;

/// <summary>Creates and fills the texts that say which places are promoted, stay, or are demoted.</summary>
static class LeagueRules
{
    const string KEY_PROMOTES = "this_week_rule_003", KEY_STAY = "this_week_rule_004", KEY_DEMOTES = "this_week_rule_005";

    static readonly string[] ways = ["up", "stays", "down"];

    /// <summary>Creates a line with an arrow for each of the three results.</summary>
    public static Text[] BuildWays(SceneObject column, float width) => [.. ways.Select(way =>
    {
        var row = column.Row(null, Theme.Space, name: way).Sized(width, 36);
        row.Get<RowGroup>()!.Stretches = false;
        row.Icon(way, 30);
        var line = row.Text("", Theme.Body with { MinSize = 12, Wraps = false });
        line.Object.Sized(width - 30 - Theme.Space, 28);
        return line;
    })];

    /// <summary>Creates a card for each of the three results, side by side.</summary>
    public static Text[] BuildCards(SceneObject column)
    {
        var row = column.Row(null, Theme.Space, name: "ways").Sized(height: 126);
        row.Get<RowGroup>()!.Spreads = true;
        return [.. ways.Select(way =>
        {
            var card = row.Column(null, Theme.Gap, new Edges(Theme.Gap, Theme.Space), way);
            card.Painted(Theme.Card);
            card.Child("arrow").Sized(height: 48).Icon(way, 48).Object.Pinned(new(0.5f), new(48));
            var line = card.Text("", Theme.CardName with { Size = 17, MinSize = 12 });
            line.Object.Sized(height: 44);
            return line;
        })];
    }

    /// <summary>Fills the texts, and hides results that are impossible in the division.</summary>
    public static void ShowWays(Text[] lines, DivisionData division)
    {
        var stay = division.groupSize - division.demotes;
        lines[0].Content = Describe(1, division.promotes, KEY_PROMOTES);
        lines[1].Content = Describe(division.mustStay is >= 1 ? 1 : division.promotes + 1, stay, KEY_STAY);
        lines[2].Content = Describe(stay + 1, division.groupSize, KEY_DEMOTES);
        foreach (var line in lines)
            line.Object.Parent!.SetActive(line.Content.Length > 0);
    }

    static string Describe(int first, int last, string key) => last > first && first >= 1 ? TextFormat.Fill(StringTables.Get(Texts.League, key), first, last) : "";
}
