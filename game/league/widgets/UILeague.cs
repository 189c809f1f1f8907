namespace Vantor.UI;

/// <summary>Shows the number and the bonus of the league's current week, and countdowns to its start, its end and the end of the registration.
/// Fields that are null are left out.</summary>
public class UILeague : Component
{
    const string BONUS_KEY = "bonus", SEASON_KEY = "week";

    public Text? leagueSeaseonText, modifierText, percentText;
    public StampModifierView? stampModifier;
    public TimerUI? startLeagueTimer, endRegistrationTimer, endLeagueTimer;

    /// <summary>Shows the current week of the league. Each page has only some of the texts and countdowns.</summary>
    /// <param name="onStarted">Called when the countdown to the start has ended. The other callbacks belong to the other countdowns.</param>
    public void Fill(LeagueData league, Action? onStarted = null, Action? onEnded = null, Action? onRegistrationEnded = null)
    {
        startLeagueTimer?.SetTimer(league.startDate, onStarted);
        endRegistrationTimer?.SetTimer(GameData.League.RegistrationEnd, onRegistrationEnded);
        endLeagueTimer?.SetTimer(league.endDate, onEnded);
        leagueSeaseonText?.Content = TextFormat.FillPlaceholders(StringTables.Get(TextTables.League, SEASON_KEY), $"{league.season:00}");

        var weeklyBonus = league.settingsLeagueData.seasonModifier;
        if (weeklyBonus is not null)
            ShowBonus(weeklyBonus);
    }

    /// <summary>Shows which items get this week's bonus, and how high it is.</summary>
    void ShowBonus(SeasonModifierData bonus)
    {
        modifierText?.Content = HelperCore.GetSeaseonModifieLocalizedString(bonus.type, bonus.subType, formated: true);
        stampModifier?.Fill(bonus.type, bonus.subType);
        percentText?.Content = TextFormat.FillPlaceholders(StringTables.Get(TextTables.League, BONUS_KEY), bonus.GetPercent());
    }
}
