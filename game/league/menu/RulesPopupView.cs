using static Vantor.UI.Kit.LeaguePageElementFactory;

namespace Vantor.League;

/// <summary>A popup with this week's bonus, and with the places in the ranking that lead to a promotion or a demotion.</summary>
public sealed class RulesPopupView : Component
{
    const string KEY_MODIFIER = "this_week_rule_001", KEY_VALID_ITEMS = "this_week_rule_002", KEY_NETWORTH = "this_week_rule_006";

    Text[] resultTexts = [];
    Text modifierText = null!, divisionNetworthText = null!;
    UIDivisionLeague divisionLeagueUI = null!;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("rules").FillParent();
        var view = root.Add<RulesPopupView>();
        var dialog = root.AddDialog(GetLeagueText("rules"), view.BuildContent, width: 640, LeaguePopupFactory.CloseCurrentPopup);
        var page = dialog.ConvertToPage(LeaguePageNames.RulesPopup);
        page.onEnterPage.Add(view.Fill);
        return page;
    }

    void BuildContent(SceneObject body)
    {
        BuildDivisionName(body);
        resultTexts = LeagueRuleTextFactory.AddPromotionRuleCards(body);
        body.AddText(GetLeagueText(KEY_VALID_ITEMS), Theme.Body);
        BuildBonusRow(body);

        // says how much the division adds to the player's net worth
        divisionNetworthText = body.AddEmptyText(Theme.Label with { FontSize = 16 });
        body.AddActionButton(ButtonStyle.Primary, GetLeagueText("ok"), LeaguePopupFactory.CloseCurrentPopup).PressOnEnterKey();
    }

    /// <summary>Adds a row with a star and the text about this week's bonus.</summary>
    void BuildBonusRow(SceneObject body)
    {
        var row = body.AddRow(spacing: Theme.SpacingS, padding: new Insets(Theme.SpacingM, Theme.SpacingXS), name: "bonus").CentreChildrenVertically();
        row.AddBackground(Theme.SunkenArea);
        row.AddIcon("star", 30);
        modifierText = row.AddEmptyText(Theme.Body with { Weight = FontWeight.Bold });
        modifierText.Object.SetSize(grow: 1);
    }

    /// <summary>Adds the division's emblem, with its name at the right.</summary>
    void BuildDivisionName(SceneObject body)
    {
        const float emblemSize = 84;
        var row = body.AddRow(spacing: Theme.SpacingM, name: "division").SetSize(height: emblemSize);
        row.AlignChildren(Anchor.TopLeft);

        var emblem = row.AddEmptyPicture(emblemSize);
        var name = row.AddEmptyText(Theme.Heading);
        name.Object.SetSize(420, 40);

        divisionLeagueUI = row.Add<UIDivisionLeague>(division =>
        {
            division.divisionIcon = emblem;
            division.divisionNameText = name;
        });
    }

    void Fill()
    {
        // a player who hasn't joined the league this week sees the rules of the next division
        var playerLeague = GameData.League.playerLeague;
        var isRegistered = playerLeague?.status == RegisterLeagueStatus.REGISTERED;
        var division = isRegistered ? playerLeague!.GetCurrentDivision() : playerLeague?.GetNextDivision();
        if (division is null)
            return;

        divisionLeagueUI.Fill(division);
        LeagueRuleTextFactory.ShowDivisionRules(resultTexts, division);

        var weeklyBonus = GameData.League.settingsLeagueData.seasonModifier;
        modifierText.Content = weeklyBonus is null ? "" : GetRulesTextModifier(weeklyBonus);
        divisionNetworthText.Content = TextFormat.FillPlaceholders(StringTables.Get(TextTables.League, KEY_NETWORTH), division.networth);
    }

    /// <summary>Returns the text that says which items get this week's bonus, and how high it is.</summary>
    static string GetRulesTextModifier(SeasonModifierData modifier)
    {
        var textFormat = StringTables.Get(TextTables.League, KEY_MODIFIER);
        var typeName = StringTables.Get(TextTables.League, $"{modifier.type}".ToLowerInvariant());
        var subTypeName = HelperCore.GetSeaseonModifieLocalizedString(modifier.type, modifier.subType, formated: false);
        return TextFormat.FillPlaceholders(textFormat, typeName, subTypeName, modifier.GetPercent());
    }
}
