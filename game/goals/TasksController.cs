namespace Vantor.UI;

/// <summary>Loads the tasks of a new day as soon as the old ones have expired. A single request loads all kinds of tasks.</summary>
public sealed class TasksController : Component
{
    /// <summary>Seconds until new tasks are requested again if the server has returned the old ones. The delay doubles with each attempt.</summary>
    const double FirstRetrySeconds = 30;

    /// <summary>Longest delay between two requests for new tasks, in seconds.</summary>
    const double MaxRetrySeconds = 3600;

    /// <summary>Seconds between the end of the old tasks and the request for new ones.</summary>
    const float RequestDelaySeconds = 1;

    /// <summary>True after the check for new tasks at the start of the game.</summary>
    static bool checkHasNewTasks;

    readonly Listeners listeners = new();

    /// <summary>The time at which the first of the current tasks expires. <see cref="LoadTasksAfterEnd"/> waits for it.</summary>
    DateTime? awaitedEndTime;

    /// <summary>The time at which the first of the player's tasks expires.</summary>
    static DateTime? FirstExpiryTime =>
        ((DateTime?[])[GameData.PlayerDailyTasks.validUntil, GameData.PlayerTasks.daily.validUntil,
            GameData.PlayerTasks.season.validUntil]).Min();

    /// <summary>Reports the tasks that are new since the game was last running. Does this only once in each run of the game.</summary>
    protected override void OnStarted()
    {
        var wasAlreadyChecked = checkHasNewTasks;
        if (wasAlreadyChecked)
            return;

        checkHasNewTasks = true;
        GameData.PlayerTasks.CheckHasNewTasks();
        GameData.PlayerDailyTasks.CheckHasNewTasks();
    }

    protected override void OnEnabled()
    {
        listeners.Add<OnUpdateTasks>(_ => UpdateAwaitedEnd()).Add<OnUpdateDailyTasks>(_ => UpdateAwaitedEnd());
        StartRoutine(nameof(LoadTasksAfterEnd), LoadTasksAfterEnd());
    }

    protected override void OnDisabled() => listeners.RemoveAll();

    /// <summary>Called when the tasks have changed. If they now expire earlier, waits for this time instead of the old one.</summary>
    void UpdateAwaitedEnd()
    {
        // a later end means that the tasks of a new day have arrived a moment early, with the response to another request. The routine still sends its own
        // request at the awaited time, because only this one also loads the mystery boxes of the old day
        var newEndTime = FirstExpiryTime;
        var mustKeepWaiting = newEndTime >= awaitedEndTime;
        if (mustKeepWaiting)
            return;

        awaitedEndTime = newEndTime;
        StartRoutine(nameof(LoadTasksAfterEnd), LoadTasksAfterEnd());
    }

    /// <summary>Waits until the first tasks expire, and loads new ones. Then waits for the end of the new tasks, and so on.</summary>
    IEnumerator LoadTasksAfterEnd()
    {
        awaitedEndTime ??= FirstExpiryTime;
        var retrySeconds = FirstRetrySeconds;
        while (awaitedEndTime is { } endOfOldTasks)
        {
            yield return WaitUntilServerTime(endOfOldTasks);
            yield return new WaitSeconds(RequestDelaySeconds);

            // shows no loading screen, because the player hasn't asked for the new tasks
            var request = SilentRequestScope.Run(GoalRequests.LoadNewGoals);
            yield return new WaitUntil(() => request.IsCompleted);

            var areTasksReplaced = FirstExpiryTime != endOfOldTasks;
            if (areTasksReplaced)
            {
                awaitedEndTime = FirstExpiryTime;
                retrySeconds = FirstRetrySeconds;
            }
            else
            {
                // tries again after a pause, which becomes longer each time
                yield return new WaitSeconds((float)retrySeconds);
                retrySeconds = Math.Min(retrySeconds * 2, MaxRetrySeconds);
            }
        }
    }

    static IEnumerator WaitUntilServerTime(DateTime time) => HelperCore.DateTimeEvent(time, callback: null);
}
