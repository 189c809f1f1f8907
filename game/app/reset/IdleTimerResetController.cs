namespace Vantor;

/// <summary>Restarts the game for a player who returns after a long time. This happens only in the city, where no progress can be lost.</summary>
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

    /// <summary>
    /// Checks the time in every frame, because a sleeping computer doesn't report a lost focus, and timers are wrong after sleep or a change of the clock.
    /// </summary>
    protected override void OnStep()
    {
        if (isAway)
            return;
        var now = World.Clock.GetUtcNow();
        if ((now - exitTime).Duration().TotalMinutes > MINUTES_AWAY_TO_RESET)
        {
            // the player left the game during an ad, so gives him its reward first
            if (isPlayShown)
                return;
            if (HelperCore.IsFeatureEnabled(FeatureToggle.IDLE_TIMER_RESET) && World.Scenes.Find(GameScenes.City) is not null
                && DataContainers.Get<RuntimeGameplayScriptable>().Data is { hasEntered: false, isLeavingAuction: false })
                CallLater(0.05f, HelperCore.ResetGame);
        }
        exitTime = now;
    }
}
