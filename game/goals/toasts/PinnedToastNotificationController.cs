namespace Vantor.UI;

/// <summary>Shows the most important goal at the top of the notice board: goals whose reward can be collected come first, then the next ones to do.</summary>
public sealed class PinnedToastNotificationController : Component
{
    const int NotCollectable = 10;

    static readonly Vector2 size = new(470, 52);

    readonly record struct Goal(int Priority, string Id, ToastNotificationData Data);

    readonly Listeners listeners = new();
    Dictionary<ToastNotificationType, HubTasksToastNotificationView> toastsView = [];
    HubTasksToastNotificationView? currentToastNotificationView;
    string currentId = "", sheet = "";
    string? open;
    SceneObject cards = null!;
    TabGroup signs = null!;
    bool isSheetPaying;

    public HubTasksToastNotificationView? Shown => currentToastNotificationView;

    static PlayerData Player => Containers.Get<RuntimePlayerDataScriptable>().Data;

    protected override void OnCreated() => listeners.Add<OnRecordsChanged>(_ => Show());

    protected override void OnDestroyed() => listeners.RemoveAll();

    protected override void OnEnabled() => Show();

    protected override void OnStep()
    {
        if (signs.selectedTab?.id != open)
            LookAtSheet();
        // hides the card if a reward can be collected on the open page, or if that page already shows the same goal
        if (currentToastNotificationView is { } view)
            cards.SetActive(!isSheetPaying && (open != sheet || !view.IsOnSheet));
    }

    void Show()
    {
        ShowFirst();
        sheet = HubSheet.GetTab(HelperConvertAndFormat.HubNotificationToTab(Containers.Get<RuntimeHubTasksScriptable>().Data.currentPinnedToast));
        LookAtSheet();
    }

    void LookAtSheet()
    {
        open = signs.selectedTab?.id;
        isSheetPaying = HubSheet.All.FirstOrDefault(one => one.Page == open)?.CountReady() > 0;
    }

    void ShowFirst()
    {
        var first = FindGoals().OrderBy(static goal => goal.Priority).FirstOrDefault();
        var view = first.Data is null ? null : toastsView[first.Data.toastNotificationType];
        if (first.Id == currentId && view is not null)
        {
            view.Continue(first.Data!);
            return;
        }
        if (currentToastNotificationView != view)
            currentToastNotificationView?.transition.DoTween(false);
        (currentToastNotificationView, currentId) = (view, first.Id ?? "");
        view?.Initialize(first.Data!);
        view?.transition.DoTween(true);
        Containers.Get<RuntimeHubTasksScriptable>().Data.currentPinnedToast = first.Data?.toastNotificationType ?? ToastNotificationType.NONE;
    }

    static IEnumerable<Goal> FindGoals()
    {
        if (Player.playerAuctionsBigTasks.IsBigTasksUnlocked() && Player.playerAuctionsBigTasks.GetNextBigTask() is ({ } set, { } big))
            yield return new(big.CanCollect() ? 0 : NotCollectable, $"big {set.bigTasksId} {big.id}", new BigTasksToastNotificationData(set.bigTasksId, big, big.progress));
        if (Player.playerMission is var mission && mission.HasMission())
            yield return new(mission.CanCollectMission() ? 2 : NotCollectable + 2, $"mission {mission.GetPlayerMissionID()}", new MissionsToastNotificationData(mission, mission.progress));
        foreach (var (scope, priority) in ((TaskConfigType, int)[])[(TaskConfigType.SEASON, 3), (TaskConfigType.DAILY, 1)])
            if (Player.playerTasks.GetTasksDataByType(scope).tasks is var tasks && (tasks.Find(static task => task.IsCompleted()) ?? tasks.LastOrDefault()) is { } next)
                yield return new(next.IsCompleted() ? priority : NotCollectable + priority, $"task {next.id}", new TasksToastNotificationData(scope, next, next.progress));
        if ((Player.playerDailyTasks.tasks.Find(static task => task.status == DailyTaskStatus.COMPLETED) ?? Player.playerDailyTasks.tasks.Find(static task => task.status != DailyTaskStatus.COLLECTED)) is { } daily)
            yield return new(daily.IsCompleted() ? 1 : NotCollectable + 1, $"daily {daily.id}", new DailyTaskToastNotificationData(daily, daily.progress));
    }

    /// <summary>Builds the card at the upper edge of the notice board, with a golden pin.</summary>
    public static void Build(SceneObject board, TabGroup signs)
    {
        var place = board.Child("pinned").Filling();
        var cards = place.Child("cards").Filling();
        var pinned = place.Add<PinnedToastNotificationController>(one => (one.toastsView, one.cards, one.signs) = (GoalToasts.BuildViews(cards, new(0, 1), size, new(50, -13), isQuiet: true), cards, signs));
        MissionToastTip.Build(place, pinned);
    }
}
