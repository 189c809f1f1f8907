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
    DateTime? awaitedEndTime;

    /// <summary>The time at which the first of the player's tasks expires.</summary>
    static DateTime? FirstExpiryTime =>
        ((DateTime?[])[GameData.PlayerDailyTasks.validUntil, GameData.PlayerTasks.daily.validUntil,
            GameData.PlayerTasks.season.validUntil]).Min();

    /// <summary>Reports the tasks that are new since the game was last running. Does this only once in each run of the game.</summary>
    protected override void OnStarted()
    {
        if (checkHasNewTasks)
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

    /// <summary>Restarts the wait for the end of the current tasks, if their end date has changed.
    /// Does nothing if the wait is already over, because new tasks are then being requested.</summary>
    void UpdateAwaitedEnd()
    {
        var hasEndChanged = FirstExpiryTime != awaitedEndTime;
        var isWaitOver = awaitedEndTime <= GameTimeController.GetServerCurrentTime();
        if (!hasEndChanged || isWaitOver)
            return;

        awaitedEndTime = null;
        StartRoutine(nameof(LoadTasksAfterEnd), LoadTasksAfterEnd());
    }

    /// <summary>Waits until the first tasks expire and loads new ones, again and again. If the server still returns the old tasks, repeats the request after
    /// a delay.</summary>
    IEnumerator LoadTasksAfterEnd()
    {
        var retrySeconds = FirstRetrySeconds;
        while (true)
        {
            awaitedEndTime ??= FirstExpiryTime;
            if (awaitedEndTime is not { } end)
                yield break;

            yield return HelperCore.DateTimeEvent(end, callback: null);
            yield return new WaitSeconds(RequestDelaySeconds);

            // shows no loading screen, because the player hasn't asked for the new tasks
            var request = SilentRequestScope.Run(GoalRequests.LoadNewGoals);
            yield return new WaitUntil(() => request.IsCompleted);

            var hasNewTasks = FirstExpiryTime != end;
            if (hasNewTasks)
            {
                awaitedEndTime = null;
                retrySeconds = FirstRetrySeconds;
            }
            else
            {
                yield return new WaitSeconds((float)retrySeconds);
                retrySeconds = Math.Min(retrySeconds * 2, MaxRetrySeconds);
            }
        }
    }
}
