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
        // must come before the power-up is hidden, because a power-up that is hidden during the bidding appears again later
        auctionOpened = false;
        StopRoutine(ShowLaterRoutine);
        base.OnUnitClosed();
    }

    /// <summary>Shows the power-up after a random delay. In the tutorial that explains it, the power-up is free and appears without a delay.</summary>
    IEnumerator DelayedShow()
    {
        var appearsWithoutDelay = !useTimer || IsFree();
        if (!appearsWithoutDelay)
        {
            var (minSeconds, maxSeconds) = AppearanceDelaySeconds;
            var delaySeconds = float.Lerp(minSeconds, maxSeconds, World.Random.NextSingle());
            yield return WaitForSecondsWithPause(delaySeconds);
        }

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
