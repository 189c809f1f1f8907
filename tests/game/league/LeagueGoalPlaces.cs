namespace Tests.Game.Goals;

sealed class LeagueGoalPlaces : GoalPlaces
{
    protected override (string Page, string Goals)[] Places => [("IN_NETWORTH", "ReachNWMilestoneLevel")];
}
