namespace Vantor;

/// <summary>Someone or something that acts over time in an auction, and rests while the auction does.</summary>
public abstract class AuctionActor : Component
{
    protected readonly Listeners listeners = new();

    protected AuctionPauseSettings pauseSettings { get; private set; } = new();

    public virtual bool IsPaused => pauseSettings.pauseEverything;

    bool IsUnpaused() => !IsPaused;

    protected override void OnCreated() => listeners.Add<TriggerAuctionPause>(e => pauseSettings = e.pauseSettings);

    protected override void OnDestroyed() => listeners.RemoveAll();

    /// <summary>Counts only the time in which it may act.</summary>
    /// <param name="update">Told in each frame what is left.</param>
    protected WaitForSecondsWithPause WaitForSecondsWithPause(float seconds, Action<float>? update = null) => new(IsUnpaused, seconds, update);
}
