using static Vantor.UI.Kit.LeaguePartFactory;

namespace Vantor.League;

/// <summary>A popup with this week's bonus, and with the places in the ranking that lead to a promotion or a demotion.</summary>
public sealed class RulesPopupView : Component
{
    const string KEY_MODIFIER = "this_week_rule_001", KEY_FINDS = "this_week_rule_002", KEY_WORTH = "this_week_rule_006";

    Text[] lines = [];
    Text modifierText = null!, worthText = null!;
    UIDivisionLeague divisionLeagueUI = null!;

    static RuntimeLeagueData League => DataContainers.Get<RuntimeLeagueScriptable>().Data;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.Child("rules").FillParent();
        var view = root.Add<RulesPopupView>();
        var page = root.Dialog(GetText("rules"), view.BuildBody, 640, LeaguePopups.ClosePopup).AsPage(LeaguePages.Rules);
        page.onEnterPage.Add(view.Fill);
        return page;
    }

    void BuildBody(SceneObject body)
    {
        var head = body.Row(null, Theme.SpacingM, name: "division").SetSize(height: 84);
        head.Get<RowLayout>()!.StretchesChildren = false;
        var emblem = head.Picture(null, 84);
        var name = head.Text("", Theme.Heading);
        name.Object.SetSize(420, 40);
        divisionLeagueUI = head.Add<UIDivisionLeague>(division => (division.divisionIcon, division.divisionNameText) = (emblem, name));
        lines = LeagueRuleTexts.BuildCards(body);
        body.Text(GetText(KEY_FINDS), Theme.Body);
        var bonus = body.Row(null, Theme.SpacingS, new Insets(Theme.SpacingM, Theme.SpacingXS), "bonus").CentreChildren();
        bonus.AddBackground(Theme.Well);
        bonus.Icon("star", 30);
        modifierText = bonus.Text("", Theme.Body with { Weight = FontWeight.Bold });
        modifierText.Object.SetSize(grow: 1);
        worthText = body.Text("", Theme.Label with { Size = 16 });
        body.ActionButton(ButtonStyle.Buy, GetText("ok"), LeaguePopups.ClosePopup).PressOnEnter();
    }

    void Fill()
    {
        var playerLeague = League.playerLeague;
        if ((playerLeague?.status == RegisterLeagueStatus.REGISTERED ? playerLeague.GetCurrentDivision() : playerLeague?.GetNextDivision()) is not { } division)
            return;
        modifierText.Content = League.settingsLeagueData.seasonModifier is { } modifier ? GetRulesTextModifier(modifier) : "";
        LeagueRuleTexts.FillTexts(lines, division);
        worthText.Content = TextFormat.Fill(StringTables.Get(Texts.League, KEY_WORTH), division.networth);
        divisionLeagueUI.Fill(division);
    }

    static string GetRulesTextModifier(SeasonModifierData modifier) => TextFormat.Fill(StringTables.Get(Texts.League, KEY_MODIFIER),
        StringTables.Get(Texts.League, $"{modifier.type}".ToLowerInvariant()),
        HelperCore.GetSeaseonModifieLocalizedString(modifier.type, modifier.subType, formated: false), modifier.GetPercent());
}
