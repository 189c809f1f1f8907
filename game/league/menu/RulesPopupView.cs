using static Vantor.UI.Kit.LeagueParts;

namespace Vantor.League;

/// <summary>What counts this week, and which places go where.</summary>
public sealed class RulesPopupView : Component
{
    const string KEY_MODIFIER = "this_week_rule_001", KEY_FINDS = "this_week_rule_002";

    readonly List<Text> lines = [];
    Text modifierText = null!;
    UIDivisionLeague divisionLeagueUI = null!;

    static RuntimeLeagueData League => Containers.Get<RuntimeLeagueScriptable>().Data;

    public static UIPage Build(SceneObject canvas)
    {
        var home = canvas.Child("rules").Filling();
        var view = home.Add<RulesPopupView>();
        var page = home.Dialog(Say("rules"), view.BuildBody, 640, LeaguePopups.ClosePopup).Page(LeaguePages.Rules);
        page.onEnterPage.Add(view.Fill);
        return page;
    }

    void BuildBody(SceneObject body)
    {
        var head = body.Row(null, Theme.Room, name: "division").Sized(height: 84);
        head.Get<RowGroup>()!.Stretches = false;
        var emblem = head.Picture(null, 84);
        var name = head.Text("", Theme.Heading);
        name.Object.Sized(420, 40);
        divisionLeagueUI = head.Add<UIDivisionLeague>(one => (one.divisionIcon, one.divisionNameText) = (emblem, name));
        body.Text(Say(KEY_FINDS), Theme.Body);
        modifierText = body.Text("", Theme.Body with { Weight = FontWeight.Bold });
        foreach (var icon in (string[])["up", "stays", "down"])
        {
            var row = body.Row(null, Theme.Space, name: icon).Sized(height: 36);
            row.Get<RowGroup>()!.Stretches = false;
            row.Icon(icon, 30);
            lines.Add(row.Text("", Theme.Body));
            lines[^1].Object.Sized(500, 28);
        }
        body.ActionButton(Style.Buy, Say("ok"), LeaguePopups.ClosePopup).OnEnter();
    }

    void Fill()
    {
        var own = League.playerLeague;
        if ((own?.status == RegisterLeagueStatus.REGISTERED ? own.GetCurrentDivision() : own?.GetNextDivision()) is not { } division)
            return;
        modifierText.Content = League.settingsLeagueData.seasonModifier is { } modifier ? GetRulesTextModifier(modifier) : "";
        foreach (var (line, text) in lines.Zip(LeagueRules.DescribeWays(division)))
        {
            line.Content = text;
            line.Object.Parent!.SetActive(text.Length > 0);
        }
        divisionLeagueUI.Fill(division);
    }

    static string GetRulesTextModifier(SeasonModifierData modifier) => TextFormat.Fill(StringTables.Get(Texts.League, KEY_MODIFIER),
        StringTables.Get(Texts.League, $"{modifier.type}".ToLowerInvariant()), HelperCore.GetSeaseonModifieLocalizedString(modifier.type, modifier.subType, formated: false), modifier.GetPercent());
}
