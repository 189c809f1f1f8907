namespace Vantor;

/// <summary>A help that comes after a while, and comes again as long as the bidding goes on.</summary>
public abstract class RecurringPowerUp : AuctionPowerUpBase
{
    const string Coming = "DelayedShow";

    protected bool auctionOpened { get; private set; }

    /// <summary>Seconds after which it appears.</summary>
    protected abstract (float Least, float Most) Delay { get; }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        whileEnabled.Add<OnAuctionOpened>(_ => OnUnitOpened());
    }

    protected virtual void OnUnitOpened()
    {
        auctionOpened = true;
        StartRoutine(Coming, DelayedShow());
    }

    protected override void OnUnitClosed()
    {
        // nor does it come again by being hidden
        auctionOpened = false;
        StopRoutine(Coming);
        base.OnUnitClosed();
    }

    IEnumerator DelayedShow()
    {
        // whoever is taught it sees it before he can pass
        if (useTimer && !IsFree())
            yield return WaitForSecondsWithPause(float.Lerp(Delay.Least, Delay.Most, World.Random.NextSingle()));
        while (IsResting || IsPaused)
            yield return null;
        if (ShouldShow())
            Show();
    }

    public override bool ShouldShow() => base.ShouldShow() && auctionOpened && !usingThisPowerUp;

    public override void Show()
    {
        base.Show();
        StopRoutine(Coming);
    }

    public override void Hide()
    {
        base.Hide();
        if (auctionOpened)
            StartRoutine(Coming, DelayedShow());
    }
}
