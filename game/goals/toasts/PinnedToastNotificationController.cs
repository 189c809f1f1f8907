namespace Vantor.UI;

/// <summary>
/// Shows the most important goal on a card that is pinned to the upper edge of the notice board. Goals whose reward can be collected are the most important.
/// </summary>
public sealed class PinnedToastNotificationController : Component
{
    /// <summary>The priorities of goals whose reward can be collected. The goal with the lowest number is pinned.</summary>
    const int BigTaskPriority = 0, DailyTaskPriority = 1, MissionPriority = 2, SeasonTaskPriority = 3;

    /// <summary>Added to the priority of goals whose reward can't be collected yet, so that they come last.</summary>
    const int IncompletePriority = 10;

    static readonly Vector2 cardSize = new(470, 52);

    readonly Listeners listeners = new();
    Dictionary<ToastNotificationType, HubTasksToastNotificationView> toastsView = [];
    HubTasksToastNotificationView? currentToastNotificationView;

    /// <summary>The ID of the pinned goal, or an empty string if there is none.</summary>
    string currentId = "";

    /// <summary>The name of the page on which the pinned goal is also shown.</summary>
    string goalPage = "";
    string? openPage;

    /// <summary>True if the player can collect a reward on the open page.</summary>
    bool hasPageRewards;
    SceneObject cardContainer = null!;
    TabGroup boardTabs = null!;

    public HubTasksToastNotificationView? CurrentView => currentToastNotificationView;

    protected override void OnCreated() => listeners.Add<OnPlayerDataChanged>(_ => ShowPinnedGoal());

    protected override void OnDestroyed() => listeners.RemoveAll();

    protected override void OnEnabled() => ShowPinnedGoal();

    protected override void OnStep()
    {
        if (boardTabs.selectedTab?.id != openPage)
            UpdateOpenPage();
        if (currentToastNotificationView is null)
            return;

        // hides the pinned goal while the open page already shows it, and while that page has a reward to collect
        var isShownOnOpenPage = openPage == goalPage && currentToastNotificationView.IsShownOnPage;
        cardContainer.SetActive(!hasPageRewards && !isShownOnOpenPage);
    }

    void ShowPinnedGoal()
    {
        ShowMostImportant();
        var goalTab = HelperConvertAndFormat.HubNotificationToTab(GameData.NoticeBoard.currentPinnedToast);
        goalPage = HubTasksPageDefinition.GetTabPageName(goalTab);
        UpdateOpenPage();
    }

    void UpdateOpenPage()
    {
        openPage = boardTabs.selectedTab?.id;
        var definition = HubTasksPageDefinition.AllPages.FirstOrDefault(page => page.TabPageName == openPage);
        hasPageRewards = definition?.CountCollectableRewards() > 0;
    }

    /// <summary>Shows the card of the most important goal. If the card already shows this goal, only updates its progress.</summary>
    void ShowMostImportant()
    {
        var goal = GetPinnableGoals().MinBy(static goal => goal.Priority);
        if (goal is null)
        {
            ReplaceCard(null);
            currentId = "";
            GameData.NoticeBoard.currentPinnedToast = ToastNotificationType.NONE;
            return;
        }

        var view = toastsView[goal.Data.toastNotificationType];
        if (goal.Id == currentId)
        {
            view.UpdateShownGoal(goal.Data);
            return;
        }

        ReplaceCard(view);
        currentId = goal.Id;
        view.Initialize(goal.Data);
        view.transition.Show();
        GameData.NoticeBoard.currentPinnedToast = goal.Data.toastNotificationType;
    }

    /// <summary>Hides the old card if the new goal needs another one. Each kind of goal has its own card.</summary>
    void ReplaceCard(HubTasksToastNotificationView? newCard)
    {
        if (currentToastNotificationView != newCard)
            currentToastNotificationView?.transition.Hide();
        currentToastNotificationView = newCard;
    }

    /// <summary>Returns at most one goal of each kind. If several goals have the same priority, the first one is pinned.</summary>
    static IEnumerable<PinnableGoal> GetPinnableGoals()
    {
        PinnableGoal?[] goals =
        [
            FindBigTask(),
            FindMission(),
            FindTask(TaskConfigType.SEASON, SeasonTaskPriority),
            FindTask(TaskConfigType.DAILY, DailyTaskPriority),
            FindDailyTask(),
        ];
        return goals.OfType<PinnableGoal>();
    }

    static PinnableGoal? FindBigTask()
    {
        if (!GameData.PlayerBigTasks.IsBigTasksUnlocked())
            return null;

        var (set, task) = GameData.PlayerBigTasks.GetNextBigTask();
        if (set is null || task is null)
            return null;

        var priority = task.CanCollect() ? BigTaskPriority : IncompletePriority + BigTaskPriority;
        return new(priority, $"big {set.bigTasksId} {task.id}", new BigTasksToastNotificationData(set.bigTasksId, task, task.progress));
    }

    static PinnableGoal? FindMission()
    {
        var mission = GameData.PlayerMission;
        if (!mission.HasMission())
            return null;

        var priority = mission.CanCollectMission() ? MissionPriority : IncompletePriority + MissionPriority;
        return new(priority, $"mission {mission.GetPlayerMissionID()}", new MissionsToastNotificationData(mission, mission.progress));
    }

    /// <summary>Returns a completed task or, if there is none, the last one in the list.</summary>
    static PinnableGoal? FindTask(TaskConfigType scope, int priority)
    {
        var tasks = GameData.PlayerTasks.GetTasksDataByType(scope).tasks;
        var task = tasks.Find(static task => task.IsCompleted()) ?? tasks.LastOrDefault();
        if (task is null)
            return null;

        if (!task.IsCompleted())
            priority += IncompletePriority;
        return new(priority, $"task {task.id}", new TasksToastNotificationData(scope, task, task.progress));
    }

    /// <summary>Returns a completed daily task or, if there is none, the first one whose reward hasn't been collected.</summary>
    static PinnableGoal? FindDailyTask()
    {
        var tasks = GameData.PlayerDailyTasks.tasks;
        var task = tasks.Find(static task => task.status == DailyTaskStatus.COMPLETED)
            ?? tasks.Find(static task => task.status != DailyTaskStatus.COLLECTED);
        if (task is null)
            return null;

        var priority = task.IsCompleted() ? DailyTaskPriority : IncompletePriority + DailyTaskPriority;
        return new(priority, $"daily {task.id}", new DailyTaskToastNotificationData(task, task.progress));
    }

    /// <summary>Adds a card with the player's most important goal to the upper edge of the notice board.</summary>
    public static void AddToBoard(SceneObject board, TabGroup tabGroup)
    {
        var root = board.AddChild("pinned").FillParent();
        var cards = root.AddChild("cards").FillParent();
        var controller = root.Add<PinnedToastNotificationController>(created =>
        {
            created.toastsView = GoalToastFactory.BuildGoalToastViews(cards, Anchor.TopLeft, cardSize, position: new(50, -13), isQuiet: true);
            created.cardContainer = cards;
            created.boardTabs = tabGroup;
        });
        MissionToastTip.AddToBoard(root, controller);
    }

    /// <param name="Priority">The goal with the lowest number is pinned. Those whose reward can't be collected yet have the highest numbers.</param>
    sealed record PinnableGoal(int Priority, string Id, ToastNotificationData Data);
}
