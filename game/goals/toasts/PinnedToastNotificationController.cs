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

    /// <summary>How long a page is open before the card appears. Otherwise it would only flash up when the player soon changes the tab.</summary>
    const float AppearanceDelaySeconds = 2;

    const float FadeSeconds = 0.1f;

    static readonly Vector2 cardSize = new(470, 52);

    readonly Listeners listeners = new();
    Dictionary<ToastNotificationType, HubTasksToastNotificationView> toastsView = [];
    HubTasksToastNotificationView? currentToastNotificationView;

    /// <summary>The ID of the pinned goal, or an empty string if there is none.</summary>
    string currentId = "";

    /// <summary>The name of the board's page to which the pinned goal belongs.</summary>
    string pinnedGoalPageName = "";
    string? openPageName;

    /// <summary>True if the card must stay hidden until another page opens.</summary>
    bool isHiddenOnOpenPage;
    CanvasGroupTransition cardFade = null!;

    /// <summary>The time from which the card may appear on the open page.</summary>
    double appearanceTime;
    TabGroup boardTabs = null!;

    public HubTasksToastNotificationView? CurrentView => currentToastNotificationView;

    /// <summary>True if the player can collect a reward on the open page.</summary>
    public bool HasOpenPageRewards { get; private set; }

    protected override void OnCreated() => listeners.Add<OnPlayerDataChanged>(_ => ShowPinnedGoal());

    protected override void OnDestroyed() => listeners.RemoveAll();

    protected override void OnEnabled()
    {
        cardFade.SetState(doEnable: false);
        ResetForNewPage();
        ShowPinnedGoal();
    }

    protected override void OnStep()
    {
        var hasPageChanged = boardTabs.selectedTab?.id != openPageName;
        if (hasPageChanged)
        {
            ResetForNewPage();
            UpdateOpenPage();
        }

        if (CurrentView is not null)
            ShowOrHideCard(CurrentView);
    }

    void ResetForNewPage()
    {
        isHiddenOnOpenPage = false;
        appearanceTime = World.Time.UnscaledSeconds + AppearanceDelaySeconds;
    }

    void ShowOrHideCard(HubTasksToastNotificationView card)
    {
        // the card would distract from a reward on the open page, and from what follows when the player has collected it
        if (HasOpenPageRewards)
            isHiddenOnOpenPage = true;

        // the card also needn't show the same goal as the open page
        var isGoalOnOpenPage = openPageName == pinnedGoalPageName && card.IsShownOnPage;
        var isVisible = !isHiddenOnOpenPage && !isGoalOnOpenPage;
        var mustWait = isVisible && World.Time.UnscaledSeconds < appearanceTime;
        if (!mustWait)
            cardFade.DoTween(isVisible);
    }

    void ShowPinnedGoal()
    {
        ShowMostImportant();
        var goalTab = HelperConvertAndFormat.HubNotificationToTab(GameData.NoticeBoard.currentPinnedToast);
        pinnedGoalPageName = HubTasksPageDefinition.GetTabPageName(goalTab);
        UpdateOpenPage();
    }

    void UpdateOpenPage()
    {
        openPageName = boardTabs.selectedTab?.id;
        var definition = HubTasksPageDefinition.AllPages.FirstOrDefault(page => page.TabPageName == openPageName);
        HasOpenPageRewards = definition?.CountCollectableRewards() > 0;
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

        // each kind of goal has its own card
        var kindOfGoal = goal.Data.toastNotificationType;
        var card = toastsView[kindOfGoal];
        if (goal.Id == currentId)
        {
            card.UpdateShownGoal(goal.Data);
            return;
        }

        ReplaceCard(card);
        currentId = goal.Id;
        card.Initialize(goal.Data);
        card.transition.Show();

        // the notice board opens with the page for this kind of goal, unless another page is requested
        GameData.NoticeBoard.currentPinnedToast = kindOfGoal;
    }

    /// <summary>Hides the old card if the new goal needs another one.</summary>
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

            FindTaskInList(TaskConfigType.SEASON, SeasonTaskPriority),

            // daily tasks can be in a list like that of the season tasks, or in a record of their own
            FindTaskInList(TaskConfigType.DAILY, DailyTaskPriority),
            FindDailyTask(),
        ];
        return goals.OfType<PinnableGoal>();
    }

    /// <summary>Returns the priority of a goal. Goals whose reward can't be collected yet come after all others.</summary>
    static int GetPriority(int priorityOfKind, bool canCollect) => canCollect ? priorityOfKind : IncompletePriority + priorityOfKind;

    /// <summary>Returns the Big 5 task that the player should complete or collect next, or null if there is none.</summary>
    static PinnableGoal? FindBigTask()
    {
        if (!GameData.PlayerBigTasks.IsBigTasksUnlocked())
            return null;

        var (set, task) = GameData.PlayerBigTasks.GetNextBigTask();
        if (set is null || task is null)
            return null;

        var priority = GetPriority(BigTaskPriority, task.CanCollect());
        return new(priority, Id: $"big {set.bigTasksId} {task.id}", new BigTasksToastNotificationData(set.bigTasksId, task, task.progress));
    }

    /// <summary>Returns the player's current mission, or null if there is none.</summary>
    static PinnableGoal? FindMission()
    {
        var mission = GameData.PlayerMission;
        if (!mission.HasMission())
            return null;

        var priority = GetPriority(MissionPriority, mission.CanCollectMission());
        return new(priority, Id: $"mission {mission.GetPlayerMissionID()}", new MissionsToastNotificationData(mission, mission.progress));
    }

    /// <summary>Returns a completed task or, if there is none, the last one in the list. Returns null if the list is empty.</summary>
    static PinnableGoal? FindTaskInList(TaskConfigType list, int priorityOfKind)
    {
        var tasks = GameData.PlayerTasks.GetTasksDataByType(list).tasks;
        var task = tasks.Find(static task => task.IsCompleted()) ?? tasks.LastOrDefault();
        if (task is null)
            return null;

        var priority = GetPriority(priorityOfKind, canCollect: task.IsCompleted());
        return new(priority, Id: $"task {task.id}", new TasksToastNotificationData(list, task, task.progress));
    }

    /// <summary>Returns a daily task whose reward can be collected now or, if there is none, the first task that isn't completed yet.</summary>
    static PinnableGoal? FindDailyTask()
    {
        var tasks = GameData.PlayerDailyTasks.tasks;
        var task = tasks.Find(static task => task.status == DailyTaskStatus.COMPLETED)
            ?? tasks.Find(static task => task.status != DailyTaskStatus.COLLECTED);
        if (task is null)
            return null;

        var priority = GetPriority(DailyTaskPriority, canCollect: task.status == DailyTaskStatus.COMPLETED);
        return new(priority, Id: $"daily {task.id}", new DailyTaskToastNotificationData(task, task.progress));
    }

    /// <summary>Adds a card with the player's most important goal to the upper edge of the notice board.</summary>
    /// <param name="boardTabs">The tabs of the notice board. They say which of its pages is open.</param>
    public static void AddToBoard(SceneObject board, TabGroup boardTabs)
    {
        var root = board.AddChild("pinned").FillParent();
        var cards = root.AddChild("cards").FillParent();
        const float distanceFromLeft = 50, distanceFromTop = 13;
        var cardPosition = new Vector2(distanceFromLeft, -distanceFromTop);
        var controller = root.Add<PinnedToastNotificationController>(created =>
        {
            created.toastsView = GoalToastFactory.BuildGoalToastViews(cards, Anchor.TopLeft, cardSize, cardPosition, isQuiet: true);
            created.cardFade = cards.Add<CanvasGroupTransition>(static fade =>
            {
                fade.disableGOWhenDone = true;
                fade.movementTime = FadeSeconds;
            });
            created.boardTabs = boardTabs;
        });
        MissionToastTip.AddToBoard(root, controller);
    }

    /// <param name="Priority">The goal with the lowest number is pinned. Those whose reward can't be collected yet have the highest numbers.</param>
    /// <param name="Id">Says whether the card already shows this goal.</param>
    sealed record PinnableGoal(int Priority, string Id, ToastNotificationData Data);
}
