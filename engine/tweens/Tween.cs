using System.Runtime.CompilerServices;

namespace Engine;

/// <summary>Base class for gradual changes of an object, such as a movement. A method can await the end of a tween, and any code can end it early.</summary>
public abstract class Tween : IWaitCondition
{
    protected Tween(object target)
    {
        Target = target;
        World.Current.Tweens.Add(this);
    }

    /// <summary>The object that the tween changes. All tweens with the same target can be ended together.</summary>
    public object Target { get; }

    public virtual float Seconds { get; init; }

    /// <summary>Seconds before the tween begins.</summary>
    public float DelaySeconds { get; init; }

    public Ease Ease { get; init; } = Ease.QuadOut;

    /// <summary>True if the tween keeps its speed while game time is slowed or stopped.</summary>
    public bool IgnoresTimeScale { get; init; }

    /// <summary>How often the tween plays; -1 for ever.</summary>
    public int LoopCount { get; init; } = 1;

    public LoopType LoopType { get; init; }

    /// <summary>Called once when the tween reaches its end, but not if it is killed.</summary>
    public Action? OnEnd { get; set; }

    public bool IsPaused { get; set; }
    public bool IsDone { get; private set; }

    bool IWaitCondition.ShouldKeepWaiting => !IsDone;

    float elapsedSeconds;
    bool hasBegun;

    /// <summary>Ends the tween. The object that it changes stays as it is now.</summary>
    public void Kill() => IsDone = true;

    /// <summary>Plays the tween again from its beginning, even if it has already ended.</summary>
    public void Restart()
    {
        elapsedSeconds = 0;
        Rewind();
        if (!IsDone)
            return;

        IsDone = false;
        World.Current.Tweens.Add(this);
    }

    protected virtual void Rewind() { }

    /// <summary>Puts the object that the tween changes into its final state immediately, and calls <see cref="OnEnd"/>.</summary>
    public void SkipToEnd()
    {
        if (IsDone)
            return;

        if (!hasBegun)
            ReadInitialState();
        hasBegun = true;
        IsDone = true;
        ShowProgress(LoopType switch
        {
            LoopType.Yoyo when LoopCount % 2 == 0 => 0,
            LoopType.Incremental => Math.Max(1, LoopCount),
            _ => 1,
        });
        OnEnd?.Invoke();
    }

    /// <summary>Lets a method await the end of the tween.</summary>
    public TaskAwaiter GetAwaiter() => WaitForEnd().GetAwaiter();

    Task WaitForEnd()
    {
        if (IsDone)
            return Task.CompletedTask;

        var end = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        (waiters ??= []).Add(end);
        return end.Task;
    }

    List<TaskCompletionSource>? waiters;

    internal void ReleaseWaiters() => waiters?.ForEach(static end => end.TrySetResult());

    /// <summary>Reads the initial state of the object that the tween changes.</summary>
    protected abstract void ReadInitialState();

    /// <summary>
    /// Changes the tween's object to its state at a certain progress: 0 is the start, 1 the end. Some eases go a little beyond these values, and incremental
    /// loops continue above 1.
    /// </summary>
    protected abstract void ShowProgress(float progress);

    /// <summary>Shows the state at a certain progress, for a <see cref="TweenSequence"/> that controls the time of this tween.</summary>
    internal void ShowEasedProgress(float progress)
    {
        if (Target is IDestroyable { IsDestroyed: true })
            return;

        if (!hasBegun)
            ReadInitialState();
        hasBegun = true;
        ShowProgress(Ease.GetProgress(progress));
    }

    internal void Advance(GameTime time)
    {
        if (IsDone || IsPaused)
            return;

        if (Target is IDestroyable { IsDestroyed: true })
        {
            Kill();
            return;
        }

        elapsedSeconds += IgnoresTimeScale ? time.UnscaledDeltaSeconds : time.DeltaSeconds;
        var played = elapsedSeconds - DelaySeconds;
        if (played < 0)
            return;

        if (!hasBegun)
            ReadInitialState();
        hasBegun = true;
        var round = Seconds <= 0 ? LoopCount : (int)(played / Seconds + 1e-4f);
        if (LoopCount >= 0 && round >= LoopCount)
        {
            SkipToEnd();
            return;
        }

        var progress = Seconds <= 0 ? 1 : Math.Clamp(played / Seconds - round, 0, 1);
        ShowProgress(LoopType switch
        {
            LoopType.Yoyo when round % 2 == 1 => Ease.GetProgress(1 - progress),
            LoopType.Incremental => round + Ease.GetProgress(progress),
            _ => Ease.GetProgress(progress),
        });
    }
}

/// <summary>How a tween continues if it plays more than once.</summary>
public enum LoopType
{
    /// <summary>Starts from the beginning each time.</summary>
    Restart = 0,

    /// <summary>Plays forwards and backwards in turn.</summary>
    Yoyo = 1,

    /// <summary>Continues each time from where the last loop has ended. Only for single tweens, not for sequences.</summary>
    Incremental = 2,
}
