namespace Vantor;

/// <summary>Starts the game afresh for a player who comes back after a long time; only in the city, where nothing is lost.</summary>
public class IdleTimerResetController : Component
{
    const double MINUTES_AWAY_TO_RESET = 15;

    readonly Listeners listeners = new();
    DateTimeOffset exitTime;
    bool isAway, isPlayShown;

    protected override void OnCreated()
    {
        exitTime = World.Clock.GetUtcNow();
        listeners.Add<OnShowAdStart>(_ => isPlayShown = true).Add<OnShowAdEnd>(_ => isPlayShown = false);
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    protected override void OnFocus(bool hasFocus) => isAway = !hasFocus;

    /// <summary>Every step counts, since a machine that falls asleep takes no focus away; its timers are wrong when it wakes, and when its clock was set back.</summary>
    protected override void OnStep()
    {
        if (isAway)
            return;
        var now = World.Clock.GetUtcNow();
        if ((now - exitTime).Duration().TotalMinutes > MINUTES_AWAY_TO_RESET)
        {
            // whoever left during a play first gets what it brings
            if (isPlayShown)
                return;
            if (HelperCore.IsFeatureEnabled(FeatureToggle.IDLE_TIMER_RESET) && World.Scenes.Find(GameScenes.City) is not null
                && Containers.Get<RuntimeGameplayScriptable>().Data is { hasEntered: false, isLeavingAuction: false })
                CallLater(0.05f, HelperCore.ResetGame);
        }
        exitTime = now;
    }
}
