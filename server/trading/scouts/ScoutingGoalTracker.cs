namespace Vantor.Server;

public sealed class ScoutingGoalTracker : GoalTracker
{
    public ScoutingGoalTracker()
    {
        CountEvents<ScoutSentEvent>([MissionType.USE_COLLECTOR_SCOUT], static (_, _) => 1);
        // completes the goal if no items are left that scouts could find, because the player can't send any scouts then
        MeasureValue(MissionType.USE_COLLECTOR_SCOUT, static goal => goal.Player.CanSendAnyScout(goal.Settings) ? 0 : int.MaxValue);
    }
}
