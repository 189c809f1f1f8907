namespace Vantor;

/// <summary>Restarts the game for a player who returns after a long time. This happens only in the city, where no progress can be lost.</summary>
public class IdleTimerResetController : Component
{
    const double MINUTES_AWAY_TO_RESET = 15;

    readonly Listeners listeners = new();
    DateTimeOffset exitTime;
    bool isAway, isAdOpen;

    protected override void OnCreated()
    {
        exitTime = World.Clock.GetUtcNow();
        listeners.Add<OnShowAdStart>(_ => isAdOpen = true).Add<OnShowAdEnd>(_ => isAdOpen = false);
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    protected override void OnFocus(bool hasFocus) => isAway = !hasFocus;

    /// <summary>Restarts the game when it continues after a long break, during which it didn't have the focus or the computer was asleep. Compares the time in
    /// every step, because a computer that goes to sleep doesn't report that the game has lost the focus.</summary>
    protected override void OnStep()
    {
        if (isAway)
            return;
        var now = World.Clock.GetUtcNow();
        if ((now - exitTime).Duration().TotalMinutes > MINUTES_AWAY_TO_RESET)
        {
            // doesn't restart the game while an ad is open, so that the player still gets the reward for the ad
            if (isAdOpen)
                return;
            if (HelperCore.IsFeatureEnabled(FeatureToggle.IDLE_TIMER_RESET) && World.Scenes.Find(GameSceneNames.City) is not null
                && DataContainers.Get<RuntimeGameplayScriptable>().Data is { hasEntered: false, isLeavingAuction: false })
                CallLater(0.05f, HelperCore.ResetGame);
        }
        exitTime = now;
    }
}
