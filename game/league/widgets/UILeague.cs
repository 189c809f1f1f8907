namespace Vantor.UI;

/// <summary>The week of the league: its number, its bonus, and how long each part of it still lasts. Whatever a place doesn't show is left out.</summary>
public class UILeague : Component
{
    const string BONUS_KEY = "bonus", SEASON_KEY = "week";

    public Text? leagueSeaseonText, modifierText, percentText;
    public StampModifierView? stampModifier;
    public TimerUI? startLeagueTimer, endRegistrationTimer, endLeagueTimer;

    public void Fill(LeagueData league, Action? started = null, Action? ended = null, Action? registrationEnded = null)
    {
        startLeagueTimer?.SetTimer(league.startDate, started);
        endRegistrationTimer?.SetTimer(Containers.Get<RuntimeLeagueScriptable>().Data.RegistrationEnd, registrationEnded);
        endLeagueTimer?.SetTimer(league.endDate, ended);
        leagueSeaseonText?.Content = TextFormat.Fill(StringTables.Get(Texts.League, SEASON_KEY), $"{league.season:00}");
        if (league.settingsLeagueData.seasonModifier is not { } modifier)
            return;
        modifierText?.Content = HelperCore.GetSeaseonModifieLocalizedString(modifier.type, modifier.subType, formated: true);
        stampModifier?.Fill(modifier.type, modifier.subType);
        percentText?.Content = TextFormat.Fill(StringTables.Get(Texts.League, BONUS_KEY), modifier.GetPercent());
    }
}
