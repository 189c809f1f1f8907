using Vantor.League;

namespace Vantor.Tutorial.Requirements;

/// <summary>Tutorial condition: the league is running, and the player can still join it.</summary>
public class WaitRequirementLeague : WaitRequirementsBase
{
    protected override bool CheckRequirementIsComplete()
    {
        var league = DataContainers.Get<RuntimeLeagueScriptable>().Data;
        var now = GameTimeController.GetServerCurrentTime();
        return league.LeagueIsAvaliable(Player) && league.league.GetLeagueStatus(now) == LeagueStatus.ACTIVE && league.league.lateRegistrationDate > now;
    }
}
