namespace Vantor;

/// <summary>The notice board's page of the season tasks.</summary>
public sealed class SeasonTasksSheet : HubSheet
{
    static TasksConfig Scope => Containers.Get<SettingsTaskScriptable>().Data.GetTaskConfigByType(TaskConfigType.SEASON)!;

    public override int Order => 3;

    public override HubTasksTab Tab => HubTasksTab.SEASON_TASKS;

    public override string Page => "IN_SEASON_TASKS";

    public override string Title => "tab_season_tasks";

    public override int UnlockLevel => Scope.unlockLevel;

    public override int CountReady() => Player.playerTasks.season.tasks.Count(static task => task.IsCompleted()) + (SeasonTasksPage.CanOpenChest(Player.playerTasks.season, Scope) ? 1 : 0);

    public override bool HasNew() => Player.playerTasks.season.tasks.Exists(static task => task.IsNew());

    public override UIPage Build(SceneObject place) => TasksPage.Build<SeasonTasksPage>(place);
}
