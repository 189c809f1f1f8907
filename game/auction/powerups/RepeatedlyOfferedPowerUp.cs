namespace Vantor;

/// <summary>A power-up that appears after a delay, again and again until the current storage unit is sold.</summary>
public abstract class RepeatedlyOfferedPowerUp : AuctionPowerUpBase
{
    const string ShowLaterRoutine = "DelayedShow";

    protected bool auctionOpened { get; private set; }

    /// <summary>The shortest and the longest delay before the power-up appears, in seconds.</summary>
    protected abstract (float Min, float Max) AppearanceDelaySeconds { get; }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        listenersWhileEnabled.Add<OnAuctionOpened>(_ => OnUnitOpened());
    }

    protected virtual void OnUnitOpened()
    {
        auctionOpened = true;
        StartRoutine(ShowLaterRoutine, DelayedShow());
    }

    protected override void OnUnitClosed()
    {
        // marks the bidding as closed before the power-up is hidden. If it were hidden while the bidding is open, it would appear again later
        auctionOpened = false;
        StopRoutine(ShowLaterRoutine);
        base.OnUnitClosed();
    }

    IEnumerator DelayedShow()
    {
        // waits before the power-up appears, unless it is free. It is only free in the tutorial that explains it, and should appear there at once
        if (useTimer && !IsFree())
            yield return WaitForSecondsWithPause(float.Lerp(AppearanceDelaySeconds.Min, AppearanceDelaySeconds.Max, World.Random.NextSingle()));
        while (IsOnCooldown || IsPaused)
            yield return null;
        if (ShouldShow())
            Show();
    }

    public override bool ShouldShow() => base.ShouldShow() && auctionOpened && !usingThisPowerUp;

    public override void Show()
    {
        base.Show();
        StopRoutine(ShowLaterRoutine);
    }

    public override void Hide()
    {
        base.Hide();
        if (auctionOpened)
            StartRoutine(ShowLaterRoutine, DelayedShow());
    }
}
