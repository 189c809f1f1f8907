namespace Vantor.League;

/// <summary>Creates and fills the texts that say which places are promoted, stay, or are demoted.</summary>
static class LeagueRuleTexts
{
    const string KEY_PROMOTES = "this_week_rule_003", KEY_STAY = "this_week_rule_004", KEY_DEMOTES = "this_week_rule_005";

    static readonly string[] results = ["up", "stays", "down"];

    /// <summary>Creates a line with an arrow for each of the three results.</summary>
    public static Text[] BuildLines(SceneObject column, float width) => [.. results.Select(way =>
    {
        var row = column.Row(null, Theme.SpacingS, name: way).SetSize(width, 36);
        row.Get<RowLayout>()!.StretchesChildren = false;
        row.Icon(way, 30);
        var line = row.Text("", Theme.Body with { MinSize = 12, Wraps = false });
        line.Object.SetSize(width - 30 - Theme.SpacingS, 28);
        return line;
    })];

    /// <summary>Creates a card for each of the three results, side by side.</summary>
    public static Text[] BuildCards(SceneObject column)
    {
        var row = column.Row(null, Theme.SpacingS, name: "ways").SetSize(height: 126);
        row.Get<RowLayout>()!.DistributesSpace = true;
        return [.. results.Select(way =>
        {
            var card = row.Column(null, Theme.SpacingXS, new Insets(Theme.SpacingXS, Theme.SpacingS), way);
            card.AddBackground(Theme.Card);
            card.Child("arrow").SetSize(height: 48).Icon(way, 48).Object.PinAt(new(0.5f), new(48));
            var line = card.Text("", Theme.CardName with { Size = 17, MinSize = 12 });
            line.Object.SetSize(height: 44);
            return line;
        })];
    }

    /// <summary>Fills the texts, and hides results that are impossible in the division.</summary>
    public static void FillTexts(Text[] lines, DivisionData division)
    {
        var stay = division.groupSize - division.demotes;
        lines[0].Content = Describe(1, division.promotes, KEY_PROMOTES);
        lines[1].Content = Describe(division.mustStay is >= 1 ? 1 : division.promotes + 1, stay, KEY_STAY);
        lines[2].Content = Describe(stay + 1, division.groupSize, KEY_DEMOTES);
        foreach (var line in lines)
            line.Object.Parent!.SetActive(line.Content.Length > 0);
    }

    static string Describe(int first, int last, string key) =>
        last > first && first >= 1 ? TextFormat.Fill(StringTables.Get(Texts.League, key), first, last) : "";
}
