namespace Vantor.Server;

public sealed class ScoutGoals : GoalCounts
{
    public ScoutGoals() => Deed<ScoutSent>([MissionType.USE_COLLECTOR_SCOUT], static (_, _) => 1);
}
