namespace Vantor;

/// <summary>Adds the page with the season tasks to the notice board.</summary>
public sealed class SeasonTasksPageDefinition : HubTasksPageDefinition
{
    static TasksConfig SeasonTasksConfig => GameData.TaskSettings.GetTaskConfigByType(TaskConfigType.SEASON)!;

    public override int TabOrderFromLeft => 3;

    public override HubTasksTab Tab => HubTasksTab.SEASON_TASKS;

    public override string TabPageName => "IN_SEASON_TASKS";

    public override string TabTitleTextKey => "tab_season_tasks";

    public override int RequiredLevel => SeasonTasksConfig.unlockLevel;

    public override int CountCollectableRewards()
    {
        var seasonTasks = GameData.PlayerTasks.season;
        var completedTaskCount = seasonTasks.tasks.Count(static task => task.IsCompleted());
        var openableChestCount = TasksPage.CanOpenChest(seasonTasks, SeasonTasksConfig) ? 1 : 0;
        return completedTaskCount + openableChestCount;
    }

    public override bool HasNewGoals() => GameData.PlayerTasks.season.tasks.Exists(static task => task.IsNew());

    public override UIPage BuildPage(SceneObject parent) => TasksPage.Build<SeasonTasksPage>(parent);
}
