namespace Vantor.UI;

/// <summary>
/// Shows the most important goal on a card that is pinned to the upper edge of the notice board. Goals whose reward can be collected are the most important.
/// </summary>
public sealed class PinnedToastNotificationController : Component
{
    const int IncompletePriority = 10;

    static readonly Vector2 size = new(470, 52);

    readonly record struct Goal(int Priority, string Id, ToastNotificationData Data);

    readonly Listeners listeners = new();
    Dictionary<ToastNotificationType, HubTasksToastNotificationView> toastsView = [];
    HubTasksToastNotificationView? currentToastNotificationView;
    string currentId = "", goalPage = "";
    string? openPage;
    SceneObject cards = null!;
    TabGroup tabs = null!;
    bool hasPageRewards;

    public HubTasksToastNotificationView? CurrentView => currentToastNotificationView;

    static PlayerData Player => DataContainers.Get<RuntimePlayerDataScriptable>().Data;

    protected override void OnCreated() => listeners.Add<OnPlayerDataChanged>(_ => Show());

    protected override void OnDestroyed() => listeners.RemoveAll();

    protected override void OnEnabled() => Show();

    protected override void OnStep()
    {
        if (tabs.selectedTab?.id != openPage)
            CheckOpenPage();
        // hides the card if the open page has a reward to collect, or if that page already shows the same goal
        if (currentToastNotificationView is { } view)
            cards.SetActive(!hasPageRewards && (openPage != goalPage || !view.IsShownOnPage));
    }

    void Show()
    {
        ShowMostImportant();
        goalPage = HubPageDefinition.GetSubPageName(
            HelperConvertAndFormat.HubNotificationToTab(DataContainers.Get<RuntimeHubTasksScriptable>().Data.currentPinnedToast));
        CheckOpenPage();
    }

    void CheckOpenPage()
    {
        openPage = tabs.selectedTab?.id;
        hasPageRewards = HubPageDefinition.All.FirstOrDefault(page => page.SubPageName == openPage)?.CountCollectableRewards() > 0;
    }

    void ShowMostImportant()
    {
        var mostImportant = FindGoals().OrderBy(static goal => goal.Priority).FirstOrDefault();
        var view = mostImportant.Data is null ? null : toastsView[mostImportant.Data.toastNotificationType];
        if (mostImportant.Id == currentId && view is not null)
        {
            view.UpdateGoal(mostImportant.Data!);
            return;
        }
        if (currentToastNotificationView != view)
            currentToastNotificationView?.transition.DoTween(false);
        (currentToastNotificationView, currentId) = (view, mostImportant.Id ?? "");
        view?.Initialize(mostImportant.Data!);
        view?.transition.DoTween(true);
        DataContainers.Get<RuntimeHubTasksScriptable>().Data.currentPinnedToast = mostImportant.Data?.toastNotificationType ?? ToastNotificationType.NONE;
    }

    static IEnumerable<Goal> FindGoals()
    {
        if (Player.playerAuctionsBigTasks.IsBigTasksUnlocked() && Player.playerAuctionsBigTasks.GetNextBigTask() is ({ } set, { } bigTask))
            yield return new(bigTask.CanCollect() ? 0 : IncompletePriority, $"big {set.bigTasksId} {bigTask.id}",
                new BigTasksToastNotificationData(set.bigTasksId, bigTask, bigTask.progress));
        if (Player.playerMission is var mission && mission.HasMission())
            yield return new(mission.CanCollectMission() ? 2 : IncompletePriority + 2, $"mission {mission.GetPlayerMissionID()}",
                new MissionsToastNotificationData(mission, mission.progress));
        foreach (var (scope, priority) in ((TaskConfigType, int)[])[(TaskConfigType.SEASON, 3), (TaskConfigType.DAILY, 1)])
            if (Player.playerTasks.GetTasksDataByType(scope).tasks is var tasks
                && (tasks.Find(static task => task.IsCompleted()) ?? tasks.LastOrDefault()) is { } next)
                yield return new(next.IsCompleted() ? priority : IncompletePriority + priority,
                    $"task {next.id}", new TasksToastNotificationData(scope, next, next.progress));
        if ((Player.playerDailyTasks.tasks.Find(static task => task.status == DailyTaskStatus.COMPLETED)
            ?? Player.playerDailyTasks.tasks.Find(static task => task.status != DailyTaskStatus.COLLECTED)) is { } daily)
            yield return new(daily.IsCompleted() ? 1 : IncompletePriority + 1, $"daily {daily.id}", new DailyTaskToastNotificationData(daily, daily.progress));
    }

    /// <summary>Builds the card at the upper edge of the notice board, which is fixed with a golden pin.</summary>
    public static void Build(SceneObject board, TabGroup tabGroup)
    {
        var root = board.Child("pinned").FillParent();
        var cards = root.Child("cards").FillParent();
        var pinned = root.Add<PinnedToastNotificationController>(one =>
            (one.toastsView, one.cards, one.tabs) = (GoalToastFactory.BuildViews(cards, new(0, 1), size, new(50, -13), isQuiet: true), cards, tabGroup));
        MissionToastTip.Build(root, pinned);
    }
}
