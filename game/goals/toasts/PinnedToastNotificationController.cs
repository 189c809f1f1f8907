namespace Vantor.UI;

/// <summary>
/// Shows the most important goal on a card that is pinned to the upper edge of the notice board. Goals whose reward can be collected are the most important.
/// </summary>
public sealed class PinnedToastNotificationController : Component
{
    const int IncompletePriority = 10;

    static readonly Vector2 cardSize = new(470, 52);

    readonly Listeners listeners = new();
    Dictionary<ToastNotificationType, HubTasksToastNotificationView> toastsView = [];
    HubTasksToastNotificationView? currentToastNotificationView;
    string currentId = "", goalPage = "";
    string? openPage;
    SceneObject cardContainer = null!;
    TabGroup boardTabs = null!;
    bool hasPageRewards;

    public HubTasksToastNotificationView? CurrentView => currentToastNotificationView;

    protected override void OnCreated() => listeners.Add<OnPlayerDataChanged>(_ => ShowPinnedGoal());

    protected override void OnDestroyed() => listeners.RemoveAll();

    protected override void OnEnabled() => ShowPinnedGoal();

    protected override void OnStep()
    {
        if (boardTabs.selectedTab?.id != openPage)
            UpdateOpenPage();
        // hides the pinned goal while the open page already shows it, and while that page has a reward to collect
        if (currentToastNotificationView is { } view)
            cardContainer.SetActive(!hasPageRewards && (openPage != goalPage || !view.IsShownOnPage));
    }

    void ShowPinnedGoal()
    {
        ShowMostImportant();
        goalPage = HubTasksPageDefinition.GetTabPageName(
            HelperConvertAndFormat.HubNotificationToTab(GameData.Get<RuntimeHubTasksScriptable>().Data.currentPinnedToast));
        UpdateOpenPage();
    }

    void UpdateOpenPage()
    {
        openPage = boardTabs.selectedTab?.id;
        hasPageRewards = HubTasksPageDefinition.AllPages.FirstOrDefault(page => page.TabPageName == openPage)?.CountCollectableRewards() > 0;
    }

    void ShowMostImportant()
    {
        var mostImportant = GetPinnableGoals().OrderBy(static goal => goal.Priority).FirstOrDefault();
        var view = mostImportant.Data is null ? null : toastsView[mostImportant.Data.toastNotificationType];
        if (mostImportant.Id == currentId && view is not null)
        {
            view.UpdateShownGoal(mostImportant.Data!);
            return;
        }

        if (currentToastNotificationView != view)
            currentToastNotificationView?.transition.DoTween(false);
        currentToastNotificationView = view;
        currentId = mostImportant.Id ?? "";
        view?.Initialize(mostImportant.Data!);
        view?.transition.DoTween(true);
        GameData.Get<RuntimeHubTasksScriptable>().Data.currentPinnedToast = mostImportant.Data?.toastNotificationType ?? ToastNotificationType.NONE;
    }

    static IEnumerable<PinnableGoal> GetPinnableGoals()
    {
        if (GameData.Player.playerAuctionsBigTasks.IsBigTasksUnlocked() && GameData.Player.playerAuctionsBigTasks.GetNextBigTask() is ({ } set, { } bigTask))
            yield return new(bigTask.CanCollect() ? 0 : IncompletePriority, $"big {set.bigTasksId} {bigTask.id}",
                new BigTasksToastNotificationData(set.bigTasksId, bigTask, bigTask.progress));
        if (GameData.Player.playerMission is var mission && mission.HasMission())
            yield return new(mission.CanCollectMission() ? 2 : IncompletePriority + 2, $"mission {mission.GetPlayerMissionID()}",
                new MissionsToastNotificationData(mission, mission.progress));
        foreach (var (scope, priority) in ((TaskConfigType, int)[])[(TaskConfigType.SEASON, 3), (TaskConfigType.DAILY, 1)])
            if (GameData.Player.playerTasks.GetTasksDataByType(scope).tasks is var tasks
                && (tasks.Find(static task => task.IsCompleted()) ?? tasks.LastOrDefault()) is { } next)
                yield return new(next.IsCompleted() ? priority : IncompletePriority + priority,
                    $"task {next.id}", new TasksToastNotificationData(scope, next, next.progress));
        if ((GameData.Player.playerDailyTasks.tasks.Find(static task => task.status == DailyTaskStatus.COMPLETED)
            ?? GameData.Player.playerDailyTasks.tasks.Find(static task => task.status != DailyTaskStatus.COLLECTED)) is { } daily)
            yield return new(daily.IsCompleted() ? 1 : IncompletePriority + 1, $"daily {daily.id}", new DailyTaskToastNotificationData(daily, daily.progress));
    }

    /// <summary>Adds a card with the player's most important goal to the upper edge of the notice board.</summary>
    public static void AddToBoard(SceneObject board, TabGroup tabGroup)
    {
        var root = board.AddChild("pinned").FillParent();
        var cards = root.AddChild("cards").FillParent();
        var pinned = root.Add<PinnedToastNotificationController>(one =>
            (one.toastsView, one.cardContainer, one.boardTabs) =
                (GoalToastFactory.BuildGoalToastViews(cards, new(0, 1), cardSize, new(50, -13), isQuiet: true), cards, tabGroup));
        MissionToastTip.AddToBoard(root, pinned);
    }

    readonly record struct PinnableGoal(int Priority, string Id, ToastNotificationData Data);
}
