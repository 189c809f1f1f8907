using Vantor.DailyTasks;

namespace Vantor;

/// <summary>Adds the page with the daily tasks to the notice board.</summary>
public sealed class DailyTasksPageDefinition : HubTasksPageDefinition
{
    static SettingsDailyTasksData Settings => GameData.Get<SettingsDailyTasksScriptable>().Data;

    public override int TabOrderFromLeft => 2;

    public override HubTasksTab Tab => HubTasksTab.TASKS;

    public override string TabPageName => "IN_TASKS";

    public override string TabTitleTextKey => "tab_tasks";

    public override int RequiredLevel => Settings.configData.unlockLevel;

    public override int CountCollectableRewards() => GameData.Player.playerDailyTasks.tasks.Count(static task => task.IsCompleted())
        + Enumerable.Range(1, GameData.Player.playerDailyTasks.rewardTierBoxes.Count)
            .Count(static tier => GameData.Player.playerDailyTasks.GetRewardBoxState(tier, Settings) == RewardBoxState.COMPLETED);

    public override bool HasNewGoals() =>
        GameData.Player.playerDailyTasks.tasks.Exists(static task => task.status != DailyTaskStatus.COLLECTED && task.IsNew());

    public override UIPage BuildPage(SceneObject parent) => DailyTasksMenu.Build(parent);
}
