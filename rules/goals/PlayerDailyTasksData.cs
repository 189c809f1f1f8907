namespace Vantor.RuntimeData;

/// <summary>A player's daily tasks and the boxes that their points open.</summary>
[PlayerRecord("PlayerDailyTasksData")]
public class PlayerDailyTasksData : BaseData
{
    public int points;

    /// <summary>The numbers of the boxes collected, from 1.</summary>
    public List<int> tierCollected = [];

    /// <summary>The boxes along the trail.</summary>
    public List<string> rewardTierBoxes = [];
    public List<DailyTaskSaveData> tasks = [];
    public DateTime? validUntil;
}
