namespace Vantor.Extensions;

/// <summary>Waits for some seconds. Time counts only while a condition is true.</summary>
public sealed class WaitForSecondsWithPause : IWaitCondition
{
    readonly Func<bool> countTimePredicate;
    readonly Action<float>? update;
    readonly Func<bool>? interrupt;

    /// <param name="countTimePredicate">Time counts only while this returns true.</param>
    /// <param name="time">The waiting time in seconds.</param>
    /// <param name="update">Called in each frame with the remaining seconds.</param>
    /// <param name="interrupt">Checked in each frame. The wait ends early when it returns true.</param>
    public WaitForSecondsWithPause(Func<bool> countTimePredicate, float time, Action<float>? update = null, Func<bool>? interrupt = null)
    {
        this.countTimePredicate = countTimePredicate;
        this.update = update;
        this.interrupt = interrupt;
        currentTime = time;
    }

    /// <summary>The remaining waiting time in seconds. It decreases only while the condition is true.</summary>
    public float currentTime { get; private set; }

    public bool ShouldKeepWaiting
    {
        get
        {
            if (countTimePredicate())
                currentTime = MathF.Max(0, currentTime - World.Current.Time.DeltaSeconds);
            update?.Invoke(currentTime);

            var isInterrupted = interrupt?.Invoke() == true;
            return !isInterrupted && currentTime > 0;
        }
    }
}
