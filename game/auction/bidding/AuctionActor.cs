namespace Vantor;

/// <summary>A component that acts over time in an auction and stops while the auction is paused.</summary>
public abstract class AuctionActor : Component
{
    protected readonly Listeners listeners = new();

    protected AuctionPauseSettings pauseSettings { get; private set; } = new();

    public virtual bool IsPaused => pauseSettings.pauseEverything;

    bool IsUnpaused() => !IsPaused;

    protected override void OnCreated() => listeners.Add<TriggerAuctionPause>(e => pauseSettings = e.pauseSettings);

    protected override void OnDestroyed() => listeners.RemoveAll();

    /// <summary>Waits for the given time. Time during which the auction is paused doesn't count.</summary>
    /// <param name="onFrame">Called in each frame with the remaining seconds.</param>
    protected WaitForSecondsWithPause WaitForSecondsWithPause(float seconds, Action<float>? onFrame = null) => new(IsUnpaused, seconds, onFrame);
}
