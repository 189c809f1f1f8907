namespace Vantor;

/// <summary>A power-up that appears after a delay, again and again until the unit is sold.</summary>
public abstract class RecurringPowerUp : AuctionPowerUpBase
{
    const string Coming = "DelayedShow";

    protected bool auctionOpened { get; private set; }

    /// <summary>The shortest and the longest delay before the power-up appears, in seconds.</summary>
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
        // set first, because hiding the power-up would otherwise start its next delay
        auctionOpened = false;
        StopRoutine(Coming);
        base.OnUnitClosed();
    }

    IEnumerator DelayedShow()
    {
        // no delay in the power-up's own tutorial, so that the player sees it before passing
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
