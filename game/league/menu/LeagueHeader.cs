using static Vantor.UI.Kit.LeaguePageElementFactory;

namespace Vantor.League;

/// <summary>
/// The header of the league's page, with the back button, the division and the current week. It stays visible while one part of the page replaces another.
/// </summary>
public sealed class LeagueHeader : Component
{
    UILeague league = null!;
    UIDivisionLeague division = null!;
    BaseTransition fade = null!;

    public TimerUI countdown { get; private set; } = null!;

    public static LeagueHeader Build(SceneObject page, Action onBack) => page.AddChild("header").FillParent().Add<LeagueHeader>(header =>
    {
        (header.league, header.division, header.countdown) = AddHeader(header.Object, onBack);
        header.fade = header.Object.AddFadeInAndOut();
    });

    /// <summary>Shows the current week, a division, and the time until a date. The action is called at this date.</summary>
    public void Fill(DivisionData? shownDivision, DateTime countdownEnd, Action onCountdownEnded)
    {
        league.Fill(GameData.League.league);
        division.Fill(shownDivision);
        countdown.SetTimer(countdownEnd, onCountdownEnded);
    }

    public void SetVisible(bool isVisible)
    {
        if (isVisible != fade.hasEntered)
            fade.DoTween(isVisible);
    }
}
