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
        StartRoutine(nameof(WaitForEnd), WaitForEnd());
    }

    protected override void OnDisabled() => listeners.RemoveAll();

    /// <summary>Waits anew when the end has changed. Once that is past, the player is asked for even if another answer has brought the new day: he has boxes of the old one to open.</summary>
    void Check()
    {
        if (RefreshTime == awaited || awaited <= GameTimeController.GetServerCurrentTime())
            return;
        awaited = null;
        StartRoutine(nameof(WaitForEnd), WaitForEnd());
    }

    IEnumerator WaitForEnd()
    {
        var patience = FirstPatience;
        while ((awaited ??= RefreshTime) is { } end)
        {
            yield return HelperCore.DateTimeEvent(end, null);
            yield return new WaitSeconds(BeforeAsking);
            var asked = QuietRequests.Make(GoalRequests.GetGoals);
            yield return new WaitUntil(() => asked.IsCompleted);
            if (RefreshTime != end)
            {
                (awaited, patience) = (null, FirstPatience);
                continue;
            }
            yield return new WaitSeconds((float)patience);
            patience = Math.Min(patience * 2, LongestPatience);
        }
    }
}
