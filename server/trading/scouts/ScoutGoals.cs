namespace Vantor.Server;

public sealed class ScoutGoals : GoalCounts
{
    public ScoutGoals()
    {
        Deed<ScoutSent>([MissionType.USE_COLLECTOR_SCOUT], static (_, _) => 1);
        // who has found everything can send nobody any more
        State(MissionType.USE_COLLECTOR_SCOUT, static goal => goal.Player.HasSearches(goal.Settings) ? 0 : int.MaxValue);
    }
}
