namespace Vantor.RuntimeData;

/// <summary>A player's daily tasks, and the reward boxes that their points unlock.</summary>
[PlayerRecord("PlayerDailyTasksData")]
public class PlayerDailyTasksData : BaseData
{
    public int points;

    /// <summary>The numbers of the reward boxes that the player has opened, starting at 1.</summary>
    public List<int> tierCollected = [];

    /// <summary>The ids of the reward boxes, in the order in which they are unlocked.</summary>
    public List<string> rewardTierBoxes = [];
    public List<DailyTaskSaveData> tasks = [];
    public DateTime? validUntil;

    public bool HasDailyTasksToCollect() => tasks.Exists(static task => task.IsCompleted());

    /// <summary>Returns whether the player can open a reward box, or has already opened it.</summary>
    /// <param name="tier">The number of the reward box, starting at 1.</param>
    public RewardBoxState GetRewardBoxState(int tier, SettingsDailyTasksData settings)
    {
        var requiredPoints = settings.configData.rewardTierPoints;
        var boxCount = Math.Min(rewardTierBoxes.Count, requiredPoints.Length);
        if (tier < 1 || tier > boxCount)
            return RewardBoxState.NONE;

        if (tierCollected.Contains(tier))
            return RewardBoxState.COLLECTED;
        return points >= requiredPoints[tier - 1] ? RewardBoxState.COMPLETED : RewardBoxState.LOCKED;
    }
}
