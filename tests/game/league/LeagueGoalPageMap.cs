namespace Tests.Game.Goals;

sealed class LeagueGoalPageMap : GoalPageMap
{
    protected override (string Page, string Goals)[] GoalPages => [("IN_NETWORTH", "ReachNWMilestoneLevel")];
}
