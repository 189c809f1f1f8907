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

    protected override (int Progress, int Previous, int Goal) ProgressValues =>
        (ToastData.mission.progress, ToastData.previousProgress, ToastData.mission.goal);

    /// <summary>Returns whether the player still has the same mission.</summary>
    public override bool IsUpToDate(ToastNotificationData data)
    {
        if (data is not MissionsToastNotificationData toast || !GameData.PlayerMission.HasMission())
            return false;
        return GameData.PlayerMission.IsPlayerMission(toast.mission.chapterOrder, toast.mission.missionOrder);
    }

    public override void Initialize(ToastNotificationData data)
    {
        missionBase = ((MissionsToastNotificationData)data).mission.CreateMission();
        var character = missionBase?.missionsChapterData.character ?? CharacterType.NONE;
        characterUI.FillCharacter(character, ExpressionType.NONE).Forget();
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

    /// <summary>The map pin of the auction that the task unlocks.</summary>
    string? gameplayPinId;

    /// <summary>True if the set of tasks that is selected on the notice board contains this task, or if no set is selected yet.</summary>
    public override bool IsShownOnPage
    {
        get
        {
            var selectedPinId = GameData.PlayerBigTasks.selectedTabBigTasksId;
            return selectedPinId.Length == 0 || selectedPinId == gameplayPinId;
        }
    }

    BigTasksToastNotificationData ToastData => (BigTasksToastNotificationData)data!;

    protected override (int Progress, int Previous, int Goal) ProgressValues => (ToastData.task.progress, ToastData.previousProgress, ToastData.task.goal);

    static AuctionBigTasksData? FindSet(string bigTasksId) => GameData.PlayerBigTasks.info.Find(set => set.bigTasksId == bigTasksId);

    /// <summary>Returns whether the player still has the task, and hasn't collected its reward.</summary>
    public override bool IsUpToDate(ToastNotificationData data)
    {
        if (data is not BigTasksToastNotificationData toast)
            return false;

        var set = FindSet(toast.bigTasksId);
        return set is not null && Array.Exists(set.bigTasks, task => task.id == toast.task.id && !task.collected);
    }

    public override void Initialize(ToastNotificationData data)
    {
        var toast = (BigTasksToastNotificationData)data;
        gameplayPinId = FindSet(toast.bigTasksId)?.gameplayPinId;
        bigTaskBase = CreateTask(toast.task);
        base.Initialize(data);
    }

    /// <summary>Creates the object that describes a task and leads the player to its place.</summary>
    static BigTaskBase? CreateTask(BigTaskData task)
    {
        var taskSettings = new SettingsBigTasksData { order = task.order, bigTaskType = task.bigTaskType, parameters = task.parameters, goal = task.goal };
        return BigTasksFactory.CreateBigTask(taskSettings);
    }

    protected override string GetDescription() => bigTaskBase?.GetTaskDescription() ?? "";

    protected override bool CanGoTo() => bigTaskBase?.HasGoTo() == true;

    protected override void GoTo() => bigTaskBase?.GoTo();

    /// <summary>True if the reward is collected on this toast. The reward for the last task of a set is collected on the notice board instead, where an
    /// animation shows that the auction is unlocked.</summary>
    protected override bool CollectsDirectly
    {
        get
        {
            if (data is null)
                return true;

            var isLastTask = FindSet(ToastData.bigTasksId)?.GetAmountToComplete() == 1;
            return !isLastTask;
        }
    }

    /// <summary>Collects the reward of the task. For the last task of a set, opens the notice board instead, where the player can collect it.</summary>
    protected override async Task Collect()
    {
        if (CollectsDirectly)
        {
            await GoalRequests.PostCompleteBigTasks(ToastData.task.id);
            return;
        }

        // the page that opens selects this set of tasks
        GameData.NoticeBoard.bigTasksIdSelected = ToastData.bigTasksId;
        HubTasksController.OpenBoard(HubTasksTab.BIG_TASKS);
    }

    protected override void BuildPicture() => PictureArea.AddIcon("star", 50).Object.FillParent(5);
}

/// <summary>Toast notification about the progress of a task for the day or for the season.</summary>
public sealed class TasksToastNotificationView : HubTasksToastNotificationView
{
    TaskBase? taskBase;

    TasksToastNotificationData ToastData => (TasksToastNotificationData)data!;

    protected override (int Progress, int Previous, int Goal) ProgressValues => (ToastData.task.progress, ToastData.previousProgress, ToastData.task.goal);

    /// <summary>Returns whether the player still has the task. It disappears when its reward is collected.</summary>
    public override bool IsUpToDate(ToastNotificationData data) =>
        data is TasksToastNotificationData toast && GameData.PlayerTasks.GetTaskById(toast.task.id).Task is not null;

    public override void Initialize(ToastNotificationData data)
    {
        var task = ((TasksToastNotificationData)data).task;
        var config = GameData.TaskSettings.FindTaskConfig(task.taskConfigId);
        taskBase = config is null ? null : PlayerTasksFactory.CreateTask(task, config);
        base.Initialize(data);
    }

    protected override string GetDescription() => taskBase?.GetTaskDescription() ?? "";

    protected override bool CanGoTo() => taskBase?.HasGoTo() == true;

    protected override void GoTo() => taskBase?.GoTo(GameData.PlayerStatus.level);

    protected override Task Collect() => GameData.PlayerTasks.CompleteTask(ToastData.taskConfigType, ToastData.task);

    protected override void BuildPicture() => PictureArea.AddIcon("season", 50).Object.FillParent(5);
}

/// <summary>Toast notification about the progress of a daily task.</summary>
public sealed class DailyTasksToastNotificationView : HubTasksToastNotificationView
{
    DailyTaskBase? dailyTaskBase;
    Image picture = null!;

    DailyTaskToastNotificationData ToastData => (DailyTaskToastNotificationData)data!;

    protected override (int Progress, int Previous, int Goal) ProgressValues => (ToastData.task.progress, ToastData.previousProgress, ToastData.task.goal);

    /// <summary>Returns whether the player still has the task, and hasn't collected its reward.</summary>
    public override bool IsUpToDate(ToastNotificationData data) => data is DailyTaskToastNotificationData toast
        && GameData.PlayerDailyTasks.tasks.Exists(task => task.id == toast.task.id && task.status != DailyTaskStatus.COLLECTED);

    public override void Initialize(ToastNotificationData data)
    {
        dailyTaskBase = DailyTasksFactory.CreateDailyTaskBase(((DailyTaskToastNotificationData)data).task);
        base.Initialize(data);
    }

    protected override string GetDescription() => dailyTaskBase?.GetDailyTaskDescription() ?? "";

    protected override bool CanGoTo() => dailyTaskBase?.HasGoTo() == true;

    protected override void GoTo() => dailyTaskBase?.GoTo();

    protected override Task Collect() => GameData.PlayerDailyTasks.CollectDailyTask(ToastData.task.id);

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
