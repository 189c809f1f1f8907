namespace Vantor.Extensions;

/// <summary>Waits for some seconds. Time counts only while a condition is true.</summary>
public sealed class WaitForSecondsWithPause : IWaitCondition
{
    readonly Func<bool> countTimePredicate;
    readonly Action<float>? update;
    readonly Func<bool>? interrupt;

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
            return interrupt?.Invoke() != true && currentTime > 0;
        }
    }
}
