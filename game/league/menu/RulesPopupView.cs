using static Vantor.UI.Kit.LeaguePageElementFactory;

namespace Vantor.League;

/// <summary>A popup with this week's bonus, and with the places in the ranking that lead to a promotion or a demotion.</summary>
public sealed class RulesPopupView : Component
{
    const string KEY_MODIFIER = "this_week_rule_001", KEY_FINDS = "this_week_rule_002", KEY_WORTH = "this_week_rule_006";

    Text[] resultTexts = [];
    Text modifierText = null!, divisionNetworthText = null!;
    UIDivisionLeague divisionLeagueUI = null!;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("rules").FillParent();
        var view = root.Add<RulesPopupView>();
        var page = root.AddDialog(GetLeagueText("rules"), view.BuildContent, width: 640, LeaguePopupFactory.CloseCurrentPopup)
            .ConvertToPage(LeaguePageNames.RulesPopup);
        page.onEnterPage.Add(view.Fill);
        return page;
    }

    void BuildContent(SceneObject body)
    {
        var head = body.AddRow(spacing: Theme.SpacingM, name: "division").SetSize(height: 84);
        head.AlignChildren(Anchor.TopLeft);
        var emblem = head.AddEmptyPicture(84);
        var name = head.AddEmptyText(Theme.Heading);
        name.Object.SetSize(420, 40);
        divisionLeagueUI = head.Add<UIDivisionLeague>(division => (division.divisionIcon, division.divisionNameText) = (emblem, name));
        resultTexts = LeagueRuleTextFactory.AddPromotionRuleCards(body);
        body.AddText(GetLeagueText(KEY_FINDS), Theme.Body);
        var bonus = body.AddRow(spacing: Theme.SpacingS, padding: new Insets(Theme.SpacingM, Theme.SpacingXS), name: "bonus").CentreChildrenVertically();
        bonus.AddBackground(Theme.SunkenArea);
        bonus.AddIcon("star", 30);
        modifierText = bonus.AddEmptyText(Theme.Body with { Weight = FontWeight.Bold });
        modifierText.Object.SetSize(grow: 1);
        divisionNetworthText = body.AddEmptyText(Theme.Label with { FontSize = 16 });
        body.AddActionButton(ButtonStyle.Primary, GetLeagueText("ok"), LeaguePopupFactory.CloseCurrentPopup).PressOnEnterKey();
    }

    void Fill()
    {
        var playerLeague = GameData.League.playerLeague;
        if ((playerLeague?.status == RegisterLeagueStatus.REGISTERED ? playerLeague.GetCurrentDivision() : playerLeague?.GetNextDivision()) is not { } division)
            return;

        modifierText.Content = GameData.League.settingsLeagueData.seasonModifier is { } modifier ? GetRulesTextModifier(modifier) : "";
        LeagueRuleTextFactory.ShowDivisionRules(resultTexts, division);
        divisionNetworthText.Content = TextFormat.FillPlaceholders(StringTables.Get(TextTables.League, KEY_WORTH), division.networth);
        divisionLeagueUI.Fill(division);
    }

    static string GetRulesTextModifier(SeasonModifierData modifier) => TextFormat.FillPlaceholders(StringTables.Get(TextTables.League, KEY_MODIFIER),
        StringTables.Get(TextTables.League, $"{modifier.type}".ToLowerInvariant()),
        HelperCore.GetSeaseonModifieLocalizedString(modifier.type, modifier.subType, formated: false), modifier.GetPercent());
}
