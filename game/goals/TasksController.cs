namespace Vantor.UI;

/// <summary>Loads the tasks of a new day as soon as the old ones have expired. One request covers all kinds of tasks.</summary>
public sealed class TasksController : Component
{
    /// <summary>Seconds until the request is repeated if the response contains no later end date. The delay doubles each time.</summary>
    const double FirstRetrySeconds = 30, MaxRetrySeconds = 3600;

    /// <summary>
    /// Seconds between the end of the day and the request. They give a player who returns after a long time a moment before the old day's rewards appear.
    /// </summary>
    const float RequestDelay = 1;

    static bool checkHasNewTasks;

    readonly Listeners listeners = new();
    DateTime? awaitedEnd;

    static PlayerData Player => DataContainers.Get<RuntimePlayerDataScriptable>().Data;

    /// <summary>The earliest time at which any of the player's tasks expire.</summary>
    static DateTime? RefreshTime =>
        ((DateTime?[])[Player.playerDailyTasks.validUntil, Player.playerTasks.daily.validUntil, Player.playerTasks.season.validUntil]).Min();

    protected override void OnStarted()
    {
        if (checkHasNewTasks)
            return;
        checkHasNewTasks = true;
        Player.playerTasks.CheckHasNewTasks();
        Player.playerDailyTasks.CheckHasNewTasks();
    }

    protected override void OnEnabled()
    {
        listeners.Add<OnUpdateTasks>(_ => RestartIfEndChanged()).Add<OnUpdateDailyTasks>(_ => RestartIfEndChanged());
        StartRoutine(nameof(WaitForEnd), WaitForEnd());
    }

    protected override void OnDisabled() => listeners.RemoveAll();

    /// <summary>
    /// Starts waiting again if the end date has changed. Does nothing once the old date has passed: the pending request must still be sent, because it also
    /// returns the old day's mystery boxes.
    /// </summary>
    void RestartIfEndChanged()
    {
        if (RefreshTime == awaitedEnd || awaitedEnd <= GameTimeController.GetServerCurrentTime())
            return;
        awaitedEnd = null;
        StartRoutine(nameof(WaitForEnd), WaitForEnd());
    }

    IEnumerator WaitForEnd()
    {
        var patience = FirstRetrySeconds;
        while ((awaitedEnd ??= RefreshTime) is { } end)
        {
            yield return HelperCore.DateTimeEvent(end, null);
            yield return new WaitSeconds(RequestDelay);
            var asked = BackgroundRequests.Run(GoalRequests.GetGoals);
            yield return new WaitUntil(() => asked.IsCompleted);
            if (RefreshTime != end)
            {
                (awaitedEnd, patience) = (null, FirstRetrySeconds);
                continue;
            }
            yield return new WaitSeconds((float)patience);
            patience = Math.Min(patience * 2, MaxRetrySeconds);
        }
    }
}
