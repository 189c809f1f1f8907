namespace Tests.Game.Goals;

sealed class LeagueGoalPageMap : GoalPageMap
{
    protected override (string Page, string Goals)[] Places => [("IN_NETWORTH", "ReachNWMilestoneLevel")];
}
