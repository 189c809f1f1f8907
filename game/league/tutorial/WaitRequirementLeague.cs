using Vantor.League;

namespace Vantor.Tutorial.Requirements;

/// <summary>Tutorial condition: the league is running, and the player can still join it.</summary>
public class WaitRequirementLeague : WaitRequirementsBase
{
    protected override bool CheckRequirementIsComplete()
    {
        var league = GameData.League;
        var now = GameTimeController.GetServerCurrentTime();
        return league.LeagueIsAvaliable(GameData.Player)
            && league.league.GetLeagueStatus(now) == LeagueStatus.ACTIVE && league.league.lateRegistrationDate > now;
    }
}
