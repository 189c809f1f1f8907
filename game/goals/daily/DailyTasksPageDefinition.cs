using Vantor.DailyTasks;

namespace Vantor;

/// <summary>Adds the page with the daily tasks to the notice board.</summary>
public sealed class DailyTasksPageDefinition : HubTasksPageDefinition
{
    public override int TabOrderFromLeft => 2;

    public override HubTasksTab Tab => HubTasksTab.TASKS;

    public override string TabPageName => "IN_TASKS";

    public override string TabTitleTextKey => "tab_tasks";

    public override int RequiredLevel => GameData.DailyTaskSettings.configData.unlockLevel;

    public override int CountCollectableRewards()
    {
        var dailyTasks = GameData.PlayerDailyTasks;
        var rewardCount = dailyTasks.tasks.Count(static task => task.IsCompleted());

        // the mystery boxes are numbered from 1
        for (var tier = 1; tier <= dailyTasks.rewardTierBoxes.Count; tier++)
            if (dailyTasks.GetRewardBoxState(tier, GameData.DailyTaskSettings) == RewardBoxState.COMPLETED)
                rewardCount++;
        return rewardCount;
    }

    public override bool HasNewGoals() =>
        GameData.PlayerDailyTasks.tasks.Exists(static task => task.status != DailyTaskStatus.COLLECTED && task.IsNew());

    public override UIPage BuildPage(SceneObject parent) => DailyTasksMenu.Build(parent);
}
