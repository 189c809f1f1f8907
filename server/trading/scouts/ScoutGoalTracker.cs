namespace Vantor.Server;

public sealed class ScoutGoalTracker : GoalTracker
{
    public ScoutGoalTracker()
    {
        CountEvents<ScoutSentEvent>([MissionType.USE_COLLECTOR_SCOUT], static (_, _) => 1);
        // completes the goal if there is nothing left to find, because no scout can be sent any more
        Measure(MissionType.USE_COLLECTOR_SCOUT, static goal => goal.Player.CanSearch(goal.Settings) ? 0 : int.MaxValue);
    }
}
