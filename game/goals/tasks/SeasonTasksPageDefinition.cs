namespace Vantor;

/// <summary>Adds the page with the season tasks to the notice board.</summary>
public sealed class SeasonTasksPageDefinition : HubTasksPageDefinition
{
    static TasksConfig SeasonTasksConfig => GameData.Get<SettingsTaskScriptable>().Data.GetTaskConfigByType(TaskConfigType.SEASON)!;

    public override int TabOrderFromLeft => 3;

    public override HubTasksTab Tab => HubTasksTab.SEASON_TASKS;

    public override string TabPageName => "IN_SEASON_TASKS";

    public override string TabTitleTextKey => "tab_season_tasks";

    public override int RequiredLevel => SeasonTasksConfig.unlockLevel;

    public override int CountCollectableRewards() =>
        GameData.Player.playerTasks.season.tasks.Count(static task => task.IsCompleted())
        + (SeasonTasksPage.CanOpenChest(GameData.Player.playerTasks.season, SeasonTasksConfig) ? 1 : 0);

    public override bool HasNewGoals() => GameData.Player.playerTasks.season.tasks.Exists(static task => task.IsNew());

    public override UIPage BuildPage(SceneObject parent) => TasksPage.Build<SeasonTasksPage>(parent);
}
