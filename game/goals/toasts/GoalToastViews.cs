using Vantor.BigTasks;
using Vantor.DailyTasks;
using Vantor.Missions;

namespace Vantor.UI;

/// <summary>Toast notification about the progress of a mission.</summary>
public sealed class MissionToastNotificationView : HubTasksToastNotificationView
{
    UICharacter characterUI = null!;
    MissionBase? missionBase;

    MissionsToastNotificationData ToastData => (MissionsToastNotificationData)data!;

    static PlayerMissionData Record => GameData.Get<RuntimePlayerMissionScriptable>().Data;

    protected override (int Progress, int Previous, int Goal) ProgressValues =>
        (ToastData.mission.progress, ToastData.previousProgress, ToastData.mission.goal);

    public override bool IsUpToDate(ToastNotificationData data) => data is MissionsToastNotificationData { mission: var mission }
        && Record.HasMission() && Record.IsPlayerMission(mission.chapterOrder, mission.missionOrder);

    public override void Initialize(ToastNotificationData data)
    {
        missionBase = ((MissionsToastNotificationData)data).mission.CreateMission();
        characterUI.FillCharacter(missionBase?.missionsChapterData.character ?? CharacterType.NONE, ExpressionType.NONE).Forget();
        base.Initialize(data);
    }

    protected override string GetDescription() => missionBase?.GetMissionDescriptionText() ?? "";

    protected override bool CanGoTo() => missionBase?.HasGoTo() == true;

    protected override void GoTo() => missionBase?.GoTo();

    protected override bool CollectsDirectly => false;

    /// <summary>Opens the notice board, because the reward of a mission can only be collected there.</summary>
    protected override Task Collect()
    {
        HubTasksController.OpenBoard(HubTasksTab.MISSIONS);
        return Task.CompletedTask;
    }

    protected override void BuildPicture()
    {
        characterUI = PictureArea.AddCharacter(CharacterType.NONE, size: 60);
        characterUI.FillParent();
    }
}

/// <summary>Toast notification about the progress of a task that unlocks a Big 5 auction.</summary>
public sealed class BigTasksToastNotificationView : HubTasksToastNotificationView
{
    BigTaskBase? bigTaskBase;
    string? gameplayPinId;

    /// <summary>True if the set of tasks that is selected on the notice board contains this task, or if no set is selected yet.</summary>
    public override bool IsShownOnPage => Record.selectedTabBigTasksId.Length == 0 || Record.selectedTabBigTasksId == gameplayPinId;

    BigTasksToastNotificationData ToastData => (BigTasksToastNotificationData)data!;

    static PlayerAuctionsBigTasksData Record => GameData.Get<RuntimePlayerAuctionsBigTasksScriptable>().Data;

    protected override (int Progress, int Previous, int Goal) ProgressValues => (ToastData.task.progress, ToastData.previousProgress, ToastData.task.goal);

    public override bool IsUpToDate(ToastNotificationData data) => data is BigTasksToastNotificationData toast
        && Record.info.Find(set => set.bigTasksId == toast.bigTasksId) is { } set
        && Array.Exists(set.bigTasks, task => task.id == toast.task.id && !task.collected);

    public override void Initialize(ToastNotificationData data)
    {
        var task = ((BigTasksToastNotificationData)data).task;
        gameplayPinId = Record.info.Find(set => set.bigTasksId == ((BigTasksToastNotificationData)data).bigTasksId)?.gameplayPinId;
        bigTaskBase = BigTasksFactory.CreateBigTask(
            new() { order = task.order, bigTaskType = task.bigTaskType, parameters = task.parameters, goal = task.goal });
        base.Initialize(data);
    }

    protected override string GetDescription() => bigTaskBase?.GetTaskDescription() ?? "";

    protected override bool CanGoTo() => bigTaskBase?.HasGoTo() == true;

    protected override void GoTo() => bigTaskBase?.GoTo();

    /// <summary>True if the reward is collected on this toast. The reward for the last task of a set is collected on the notice board instead, where an
    /// animation shows that the auction is unlocked.</summary>
    protected override bool CollectsDirectly => data is null || Record.info.Find(set => set.bigTasksId == ToastData.bigTasksId)?.GetAmountToComplete() != 1;

    protected override async Task Collect()
    {
        if (CollectsDirectly)
        {
            await GoalRequests.PostCompleteBigTasks(ToastData.task.id);
            return;
        }

        GameData.Get<RuntimeHubTasksScriptable>().Data.bigTasksIdSelected = ToastData.bigTasksId;
        HubTasksController.OpenBoard(HubTasksTab.BIG_TASKS);
    }

    protected override void BuildPicture() => PictureArea.AddIcon("star", 50).Object.FillParent(5);
}

/// <summary>Toast notification about the progress of a task for the day or for the season.</summary>
public sealed class TasksToastNotificationView : HubTasksToastNotificationView
{
    TaskBase? taskBase;

    TasksToastNotificationData ToastData => (TasksToastNotificationData)data!;

    static PlayerTaskData Record => GameData.Get<RuntimePlayerTasksScriptable>().Data;

    protected override (int Progress, int Previous, int Goal) ProgressValues => (ToastData.task.progress, ToastData.previousProgress, ToastData.task.goal);

    public override bool IsUpToDate(ToastNotificationData data) =>
        data is TasksToastNotificationData { task: var task } && Record.GetTaskById(task.id).Task is not null;

    public override void Initialize(ToastNotificationData data)
    {
        var task = ((TasksToastNotificationData)data).task;
        taskBase = GameData.Get<SettingsTaskScriptable>().Data.GetTaskConfigDataById(task.taskConfigId) is { } config
            ? PlayerTasksFactory.CreateTask(task, config) : null;
        base.Initialize(data);
    }

    protected override string GetDescription() => taskBase?.GetTaskDescription() ?? "";

    protected override bool CanGoTo() => taskBase?.HasGoTo() == true;

    protected override void GoTo() => taskBase?.GoTo(GameData.PlayerStatus.level);

    protected override Task Collect() => Record.CompleteTask(ToastData.taskConfigType, ToastData.task);

    protected override void BuildPicture() => PictureArea.AddIcon("season", 50).Object.FillParent(5);
}

/// <summary>Toast notification about the progress of a daily task.</summary>
public sealed class DailyTasksToastNotificationView : HubTasksToastNotificationView
{
    DailyTaskBase? dailyTaskBase;
    Image picture = null!;

    DailyTaskToastNotificationData ToastData => (DailyTaskToastNotificationData)data!;

    static PlayerDailyTasksData Record => GameData.Get<RuntimePlayerDailyTasksScriptable>().Data;

    protected override (int Progress, int Previous, int Goal) ProgressValues => (ToastData.task.progress, ToastData.previousProgress, ToastData.task.goal);

    public override bool IsUpToDate(ToastNotificationData data) =>
        data is DailyTaskToastNotificationData { task: var task } && Record.tasks.Exists(one => one.id == task.id && one.status != DailyTaskStatus.COLLECTED);

    public override void Initialize(ToastNotificationData data)
    {
        dailyTaskBase = DailyTasksFactory.CreateDailyTaskBase(((DailyTaskToastNotificationData)data).task);
        base.Initialize(data);
    }

    protected override string GetDescription() => dailyTaskBase?.GetDailyTaskDescription() ?? "";

    protected override bool CanGoTo() => dailyTaskBase?.HasGoTo() == true;

    protected override void GoTo() => dailyTaskBase?.GoTo();

    protected override Task Collect() => Record.CollectDailyTask(ToastData.task.id);

    /// <summary>Updates the notification. Its picture becomes a check mark when the task is completed.</summary>
    public override void Refresh()
    {
        base.Refresh();
        picture.Picture = Icons.Get(CanCollect ? "check_circle" : "tasks");
    }

    protected override void BuildPicture()
    {
        picture = PictureArea.AddIcon("tasks", 50);
        picture.FillParent(5);
    }
}
