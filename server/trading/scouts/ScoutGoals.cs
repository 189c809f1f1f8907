namespace Vantor.Server;

public sealed class ScoutGoals : GoalCounts
{
    public ScoutGoals()
    {
        Deed<ScoutSent>([MissionType.USE_COLLECTOR_SCOUT], static (_, _) => 1);
        // completes the goal if there is nothing left to find, because no scout can be sent any more
        State(MissionType.USE_COLLECTOR_SCOUT, static goal => goal.Player.HasSearches(goal.Settings) ? 0 : int.MaxValue);
    }
}
