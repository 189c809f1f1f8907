namespace Vantor.UI;

/// <summary>Shows the league's week: its number, its bonus, and the remaining time of each phase. Fields that are null are skipped.</summary>
public class UILeague : Component
{
    const string BONUS_KEY = "bonus", SEASON_KEY = "week";

    public Text? leagueSeaseonText, modifierText, percentText;
    public StampModifierView? stampModifier;
    public TimerUI? startLeagueTimer, endRegistrationTimer, endLeagueTimer;

    public void Fill(LeagueData league, Action? started = null, Action? ended = null, Action? registrationEnded = null)
    {
        startLeagueTimer?.SetTimer(league.startDate, started);
        endRegistrationTimer?.SetTimer(DataContainers.Get<RuntimeLeagueScriptable>().Data.RegistrationEnd, registrationEnded);
        endLeagueTimer?.SetTimer(league.endDate, ended);
        leagueSeaseonText?.Content = TextFormat.Fill(StringTables.Get(Texts.League, SEASON_KEY), $"{league.season:00}");
        if (league.settingsLeagueData.seasonModifier is not { } modifier)
            return;
        modifierText?.Content = HelperCore.GetSeaseonModifieLocalizedString(modifier.type, modifier.subType, formated: true);
        stampModifier?.Fill(modifier.type, modifier.subType);
        percentText?.Content = TextFormat.Fill(StringTables.Get(Texts.League, BONUS_KEY), modifier.GetPercent());
    }
}
