namespace Vantor.League;

/// <summary>Creates the texts that say which places in a division's ranking lead to a promotion or a demotion.</summary>
static class LeagueRuleTextFactory
{
    const string KEY_PROMOTES = "this_week_rule_003", KEY_STAY = "this_week_rule_004", KEY_DEMOTES = "this_week_rule_005";

    /// <summary>The possible results of a week: promotion, staying and demotion. Each name is also that of the result's icon.</summary>
    static readonly string[] resultNames = ["up", "stays", "down"];

    /// <summary>Creates a row with an arrow and a text for each result: promotion, staying, and demotion.</summary>
    public static Text[] AddPromotionRuleRows(SceneObject column, float width) =>
        Array.ConvertAll(resultNames, result => AddPromotionRuleRow(column, width, result));

    /// <param name="resultName">One of <see cref="resultNames"/>.</param>
    static Text AddPromotionRuleRow(SceneObject column, float width, string resultName)
    {
        const float iconSize = 30;
        var row = column.AddRow(spacing: Theme.SpacingS, name: resultName).SetSize(width, 36);
        row.AlignChildren(Anchor.TopLeft);
        row.AddIcon(resultName, iconSize);

        var text = row.AddEmptyText(Theme.Body with { MinFontSize = 12, Wraps = false });
        text.Object.SetSize(width - iconSize - Theme.SpacingS, 28);
        return text;
    }

    /// <summary>Creates a card with an arrow and a text for each result: promotion, staying, and demotion.</summary>
    public static Text[] AddPromotionRuleCards(SceneObject column)
    {
        var row = column.AddRow(spacing: Theme.SpacingS, name: "ways").SetSize(height: 126);
        row.ShareWidthAmongChildren();
        return Array.ConvertAll(resultNames, result => AddPromotionRuleCard(row, result));
    }

    /// <summary>Creates a card with an arrow, and an empty text below it.</summary>
    /// <param name="resultName">One of <see cref="resultNames"/>.</param>
    static Text AddPromotionRuleCard(SceneObject row, string resultName)
    {
        const float arrowSize = 48, textHeight = 44;
        var card = row.AddColumn(spacing: Theme.SpacingXS, padding: new Insets(Theme.SpacingXS, Theme.SpacingS), name: resultName);
        card.AddBackground(Theme.Card);

        var arrowArea = card.AddChild("arrow").SetSize(height: arrowSize);
        arrowArea.AddIcon(resultName, arrowSize).PinAt(Anchor.Centre, size: new(arrowSize));
        var text = card.AddEmptyText(Theme.CardName with { FontSize = 17, MinFontSize = 12 });
        text.Object.SetSize(height: textHeight);
        return text;
    }

    /// <summary>Fills the three texts that say which ranks are promoted, stay or are demoted. Hides a text that doesn't apply to this division.</summary>
    public static void ShowDivisionRules(Text[] texts, DivisionData division)
    {
        // in a division with the setting mustStay, even the player in the first place stays
        var firstStayingPlace = division.mustStay >= 1 ? 1 : division.promotes + 1;
        var lastStayingPlace = division.groupSize - division.demotes;

        var (promotionText, stayText, demotionText) = (texts[0], texts[1], texts[2]);
        promotionText.Content = DescribePlaces(firstPlace: 1, lastPlace: division.promotes, KEY_PROMOTES);
        stayText.Content = DescribePlaces(firstStayingPlace, lastStayingPlace, KEY_STAY);
        demotionText.Content = DescribePlaces(firstPlace: lastStayingPlace + 1, lastPlace: division.groupSize, KEY_DEMOTES);

        // each text is in a row or card of its own, which is hidden with it
        foreach (var text in texts)
            text.Object.Parent!.SetActive(text.Content.Length > 0);
    }

    /// <summary>Returns the text for a range of places, or an empty text if the range has less than two places.</summary>
    static string DescribePlaces(int firstPlace, int lastPlace, string textKey)
    {
        var isValidRange = firstPlace >= 1 && lastPlace > firstPlace;
        return isValidRange ? TextFormat.FillPlaceholders(StringTables.Get(TextTables.League, textKey), firstPlace, lastPlace) : "";
    }
}
