namespace Vantor.UI;

/// <summary>Counts down to a date of the server's clock. Shows the time as text and bar, and invokes a callback at the end.</summary>
public class TimerUI : Component
{
    /// <summary>The end of the countdown. Null if none is running.</summary>
    public DateTime? endDateTime;

    /// <summary>Invoked at the end of the countdown.</summary>
    public Action? callback;

    /// <summary>Total duration of the countdown. Only needed if the timer has a bar.</summary>
    public TimeSpan? totalTime;
    public Text? timerText;

    /// <summary>True if the timer stops, without invoking the callback, when the object is deactivated.</summary>
    public bool stopOnDisable = true;

    /// <summary>If true, the bar shows the time that has passed; if false, the remaining time.</summary>
    public bool inverseTimeFillBar = true;
    public Image? fillBarImage;

    /// <summary>The filled part of a bar. Its width is scaled around its pivot, which should therefore be at the left edge.</summary>
    public SceneObject? optionalFillBarTransform;

    /// <summary>True while the text and the bar don't change. The end date stays the same.</summary>
    public bool pauseTime;

    /// <summary>The number of seconds that is shown now. <see cref="long.MinValue"/> if something else is shown.</summary>
    long shownSeconds = long.MinValue;

    /// <summary>Starts the countdown, or starts it again. The callback is never called before this method returns.</summary>
    public void SetTimer(DateTime? endDateTime, Action? callback = null, TimeSpan? totalTime = null)
    {
        this.endDateTime = endDateTime;
        this.callback = callback;
        this.totalTime = totalTime;
        pauseTime = false;
        shownSeconds = long.MinValue;
        ShowRemainingTime(GetTimeRemaining());
    }

    /// <summary>Ends the countdown without invoking the callback.</summary>
    /// <param name="textStopTimer">The text that is shown from now on. By default a time of 0 seconds.</param>
    public void StopTimer(string? textStopTimer = null)
    {
        SetText(string.IsNullOrEmpty(textStopTimer) ? HelperConvertAndFormat.SecondsToTimeText(0) : textStopTimer);
        endDateTime = null;
        callback = null;
        pauseTime = false;
    }

    /// <summary>Returns the remaining time, which is negative after the end. Returns null if no countdown is running.</summary>
    public TimeSpan? GetTimeRemaining() => endDateTime - GameTimeController.GetServerCurrentTime();

    public void UpdateTimerText(TimeSpan? remaining)
    {
        if (timerText is not null && HelperConvertAndFormat.TimeSpanToTimeText(remaining) is { } text)
            timerText.Content = text;
    }

    /// <summary>Shows a text until the countdown changes it again.</summary>
    public void SetText(string text)
    {
        shownSeconds = long.MinValue;
        if (timerText is not null)
            timerText.Content = text;
    }

    public void SetPauseTimer(bool pause) => pauseTime = pause;

    public void SetTimerColor(Colour colour)
    {
        if (timerText is not null)
            timerText.Tint = colour;
    }

    public bool IsStopped() => endDateTime is null;

    public DateTime? GetEndDateTime() => endDateTime;

    protected override void OnStep()
    {
        if (endDateTime is null || pauseTime)
            return;

        var remaining = GetTimeRemaining();
        if (remaining > TimeSpan.Zero)
        {
            ShowRemainingTime(remaining);
            return;
        }

        // this countdown ends before its callback is invoked, because the callback may start a new one
        var endedCallback = callback;
        StopTimer();
        endedCallback?.Invoke();
    }

    /// <summary>Shows the remaining time as a text and on a progress bar, if the number of seconds has changed.</summary>
    void ShowRemainingTime(TimeSpan? remaining)
    {
        if (remaining is null)
            return;

        var hasEnded = remaining.Value < TimeSpan.Zero;
        var shownTime = hasEnded ? TimeSpan.Zero : remaining.Value;

        // rounded up, because the countdown would otherwise show 0 for its whole last second
        var seconds = (long)Math.Ceiling(shownTime.TotalSeconds);
        if (seconds == shownSeconds)
            return;

        shownSeconds = seconds;
        UpdateTimerText(TimeSpan.FromSeconds(seconds));
        if (totalTime is not null)
            FillProgressBar(seconds, (long)totalTime.Value.TotalSeconds);
    }

    void FillProgressBar(long remainingSeconds, long totalSeconds)
    {
        var passedFraction = totalSeconds == 0 ? 0 : Math.Clamp(1 - (float)remainingSeconds / totalSeconds, 0, 1);
        var showsPassedTime = inverseTimeFillBar;
        var fill = showsPassedTime ? passedFraction : 1 - passedFraction;
        if (fillBarImage is not null)
            fillBarImage.FillFraction = fill;
        if (optionalFillBarTransform is not null)
            optionalFillBarTransform.LocalScale = new Vector3(fill, 1, 1);
    }

    protected override void OnDisabled()
    {
        if (stopOnDisable && endDateTime is not null)
            StopTimer();
    }
}
