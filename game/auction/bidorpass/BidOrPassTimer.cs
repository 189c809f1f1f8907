namespace Vantor;

/// <summary>The timer that counts down while the player can accept an offer.</summary>
public class BidOrPassTimer : AuctionActor
{
    const string TimerRoutine = "Timer";
    const float ShakeDistance = 6;

    public FillBar fillBar = null!;

    /// <summary>The object of the bar that shows the remaining time. It shakes when the time has nearly run out.</summary>
    public SceneObject barContent = null!;

    Action<float, float>? onUpdateTimerCallback;

    /// <summary>The position of the bar while it isn't shaking.</summary>
    Vector3 barPosition;

    /// <param name="callback">Called in each frame with the remaining and the total seconds.</param>
    public void StartTimer(float seconds, Action<float, float> callback)
    {
        onUpdateTimerCallback = callback;
        barPosition = barContent.LocalPosition;
        fillBar.SetTargetFillValue(1, force: true);
        StartRoutine(TimerRoutine, Timer(seconds));
    }

    public void StopTimer() => StopRoutine(TimerRoutine);

    IEnumerator Timer(float totalSeconds)
    {
        yield return WaitForSecondsWithPause(totalSeconds, secondsLeft =>
        {
            fillBar.SetTargetFillValue(secondsLeft / totalSeconds);
            onUpdateTimerCallback?.Invoke(secondsLeft, totalSeconds);
        });
        Send(new OnAuctionBidOrPass(BidOrPassEndType.TIMES_UP));
    }

    public void ShakeBar(float seconds) => barContent.TweenPositionShake(seconds, maxOffset: new(ShakeDistance, ShakeDistance, 0));

    public void DisableShakeBar()
    {
        World.Tweens.Kill(barContent);
        barContent.LocalPosition = barPosition;
    }
}
