namespace Vantor.UI;

/// <summary>Counts down to a date of the server's clock. Shows the time as text and bar, and invokes a callback at the end.</summary>
public class TimerUI : Component
{
    public DateTime? endDateTime;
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
    public bool pauseTime;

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

    public void StopTimer(string? textStopTimer = null)
    {
        SetText(string.IsNullOrEmpty(textStopTimer) ? HelperConvertAndFormat.SecondsToTimeText(0) : textStopTimer);
        endDateTime = null;
        callback = null;
        pauseTime = false;
    }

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

        var endedCallback = callback;
        StopTimer();
        endedCallback?.Invoke();
    }

    /// <summary>Shows the remaining time as a text and on a progress bar, if the number of seconds has changed.</summary>
    void ShowRemainingTime(TimeSpan? remaining)
    {
        // shows 0 instead of a negative time if the end had already passed when the countdown was started
        if (remaining < TimeSpan.Zero)
            remaining = TimeSpan.Zero;
        if (remaining is not { } remainingTime || (long)remainingTime.TotalSeconds == shownSeconds)
            return;

        shownSeconds = (long)remainingTime.TotalSeconds;
        UpdateTimerText(remainingTime);
        if (totalTime is not { } total)
            return;

        var totalSeconds = (long)total.TotalSeconds;
        var passedFraction = totalSeconds == 0 ? 0 : Math.Clamp(1 - (float)shownSeconds / totalSeconds, 0, 1);
        var fill = inverseTimeFillBar ? passedFraction : 1 - passedFraction;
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
