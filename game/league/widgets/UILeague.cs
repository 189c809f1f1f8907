namespace Vantor.UI;

/// <summary>Shows the number and the bonus of the league's current week, and countdowns to its start, its end and the end of the registration.
/// Fields that are null are left out.</summary>
public class UILeague : Component
{
    const string BONUS_KEY = "bonus", SEASON_KEY = "week";

    public Text? leagueSeaseonText, modifierText, percentText;
    public StampModifierView? stampModifier;
    public TimerUI? startLeagueTimer, endRegistrationTimer, endLeagueTimer;

    public void Fill(LeagueData league, Action? onStarted = null, Action? onEnded = null, Action? onRegistrationEnded = null)
    {
        startLeagueTimer?.SetTimer(league.startDate, onStarted);
        endRegistrationTimer?.SetTimer(GameData.League.RegistrationEnd, onRegistrationEnded);
        endLeagueTimer?.SetTimer(league.endDate, onEnded);
        leagueSeaseonText?.Content = TextFormat.FillPlaceholders(StringTables.Get(TextTables.League, SEASON_KEY), $"{league.season:00}");

        var modifier = league.settingsLeagueData.seasonModifier;
        if (modifier is null)
            return;

        modifierText?.Content = HelperCore.GetSeaseonModifieLocalizedString(modifier.type, modifier.subType, formated: true);
        stampModifier?.Fill(modifier.type, modifier.subType);
        percentText?.Content = TextFormat.FillPlaceholders(StringTables.Get(TextTables.League, BONUS_KEY), modifier.GetPercent());
    }
}
