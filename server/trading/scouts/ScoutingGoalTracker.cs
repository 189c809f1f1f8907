namespace Vantor.Server;

public sealed class ScoutingGoalTracker : GoalTracker
{
    public ScoutingGoalTracker()
    {
        CountEvents<ScoutSentEvent>([MissionType.USE_COLLECTOR_SCOUT], static (_, _) => 1);
        // completes the goal if there is nothing left to find, because no scout can be sent any more
        MeasureValue(MissionType.USE_COLLECTOR_SCOUT, static goal => goal.Player.CanSendAnyScout(goal.Settings) ? 0 : int.MaxValue);
    }
}
