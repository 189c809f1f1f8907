namespace Vantor.Server;

public sealed class WalletGoalTracker : GoalTracker
{
    public WalletGoalTracker()
    {
        MeasureValue(BigTaskType.OWN_X_SC, static goal => goal.Player.GetReadOnly<PlayerWalletData>().Coins);
        MeasureValue(BigTaskType.REACH_N_NW_MILESTONE_LEVEL, static goal => goal.Player.GetReadOnly<PlayerStatusData>().highestLevelNetworth);
    }
}
