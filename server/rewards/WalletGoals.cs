namespace Vantor.Server;

public sealed class WalletGoals : GoalCounts
{
    public WalletGoals()
    {
        State(BigTaskType.OWN_X_SC, static goal => goal.Player.Look<PlayerWalletData>().sc);
        State(BigTaskType.REACH_N_NW_MILESTONE_LEVEL, static goal => goal.Player.Look<PlayerStatusData>().highestLevelNetworth);
    }
}
