namespace Vantor.UI;

/// <summary>Asks for the goals of a new day once the old one has ended: for all of them at once.</summary>
public sealed class TasksController : Component
{
    /// <summary>An answer that brings no later date isn't asked for again at once, and then ever more rarely.</summary>
    const double FirstPatience = 30, LongestPatience = 3600;

    /// <summary>Who comes back after a long time begins anew, and shall see then what the old day has paid.</summary>
    const float BeforeAsking = 1;

    static bool checkHasNewTasks;

    readonly Listeners listeners = new();
    double patience = FirstPatience;
    DateTime? awaited;

    static PlayerData Player => Containers.Get<RuntimePlayerDataScriptable>().Data;

    /// <summary>The end of whatever ends first.</summary>
    static DateTime? RefreshTime => ((DateTime?[])[Player.playerDailyTasks.validUntil, Player.playerTasks.daily.validUntil, Player.playerTasks.season.validUntil]).Min();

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
        listeners.Add<OnUpdateTasks>(_ => Check()).Add<OnUpdateDailyTasks>(_ => Check());
        awaited = null;
        Check();
    }

    protected override void OnDisabled() => listeners.RemoveAll();

    /// <summary>Waits anew when the end has changed.</summary>
    void Check()
    {
        if (RefreshTime == awaited)
            return;
        awaited = RefreshTime;
        patience = FirstPatience;
        StartRoutine(nameof(WaitForEnd), WaitForEnd());
    }

    IEnumerator WaitForEnd()
    {
        while (awaited is { } end)
        {
            yield return HelperCore.DateTimeEvent(end, null);
            yield return new WaitSeconds(BeforeAsking);
            var asked = GoalRequests.GetGoals();
            yield return new WaitUntil(() => asked.IsCompleted);
            if (RefreshTime != end)
                yield break;
            yield return new WaitSeconds((float)patience);
            patience = Math.Min(patience * 2, LongestPatience);
        }
    }
}
