using System.Runtime.CompilerServices;

namespace Engine;

/// <summary>Base class for gradual changes of an object, such as a movement. A method can await the end of a tween, and any code can end it early.</summary>
public abstract class Tween : IWaitCondition
{
    float elapsedSeconds;
    bool hasBegun;

    /// <summary>One entry for each method that awaits the end of the tween.</summary>
    List<TaskCompletionSource>? waiters;

    protected Tween(object target)
    {
        Target = target;
        World.Current.Tweens.Add(this);
    }

    /// <summary>The object that the tween changes. All tweens with the same target can be ended together.</summary>
    public object Target { get; }

    /// <summary>The duration of the tween, or of one loop if it plays more than once.</summary>
    public virtual float Seconds { get; init; }

    /// <summary>Seconds before the tween begins. With a negative number, it begins in the middle, as if it had already played for this time.</summary>
    public float DelaySeconds { get; init; }

    public Ease Ease { get; init; } = Ease.QuadOut;

    /// <summary>True if the tween keeps its speed while game time is slowed or stopped.</summary>
    public bool IgnoresTimeScale { get; init; }

    /// <summary>How often the tween plays; -1 for ever.</summary>
    public int LoopCount { get; init; } = 1;

    public LoopType LoopType { get; init; }

    /// <summary>Called once when the tween reaches its end, but not if it is killed.</summary>
    public Action? OnEnd { get; set; }

    /// <summary>How fast the tween plays: 1 is its normal speed, and 0 pauses it.</summary>
    public float PlaybackSpeed { get; set; } = 1;

    public bool IsDone { get; private set; }

    bool IWaitCondition.ShouldKeepWaiting => !IsDone;

    bool IsTargetDestroyed => Target is IDestroyable { IsDestroyed: true };

    /// <summary>Ends the tween. The object that it changes stays as it is now.</summary>
    public void Kill() => IsDone = true;

    /// <summary>Ends the tween and calls <see cref="OnEnd"/>. The object that it changes stays as it is now.</summary>
    public void EndHere()
    {
        if (IsDone)
            return;

        IsDone = true;
        OnEnd?.Invoke();
    }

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

    /// <summary>Called when the tween is restarted.</summary>
    protected virtual void Rewind() { }

    /// <summary>Puts the object that the tween changes into its final state immediately, and calls <see cref="OnEnd"/>.</summary>
    public void SkipToEnd()
    {
        if (IsDone)
            return;

        BeginOnce();
        IsDone = true;
        ShowProgress(GetFinalProgress());
        OnEnd?.Invoke();
    }

    float GetFinalProgress() => LoopType switch
    {
        LoopType.Yoyo when LoopCount % 2 == 0 => 0, // the last loop plays backwards
        LoopType.Incremental => Math.Max(1, LoopCount),
        _ => 1,
    };

    /// <summary>Lets a method await the end of the tween.</summary>
    public TaskAwaiter GetAwaiter() => WaitForEnd().GetAwaiter();

    Task WaitForEnd()
    {
        if (IsDone)
            return Task.CompletedTask;

        var waiter = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        waiters ??= [];
        waiters.Add(waiter);
        return waiter.Task;
    }

    /// <summary>Continues the methods that await the end of the tween.</summary>
    internal void ReleaseWaiters() => waiters?.ForEach(static waiter => waiter.TrySetResult());

    /// <summary>Reads the initial state of the object that the tween changes.</summary>
    protected abstract void ReadInitialState();

    /// <summary>
    /// Changes the tween's object to its state at a certain progress: 0 is the start, 1 the end. Some eases go a little beyond these values, and incremental
    /// loops continue above 1.
    /// </summary>
    protected abstract void ShowProgress(float progress);

    /// <summary>Reads the initial state of the object before the tween changes it for the first time. This may be long after the tween was created.</summary>
    void BeginOnce()
    {
        if (hasBegun)
            return;

        ReadInitialState();
        hasBegun = true;
    }

    /// <summary>Shows the state after a fraction of the tween's time, for a <see cref="TweenSequence"/> that controls the time of this tween.</summary>
    internal void ShowStateAt(float elapsedFraction)
    {
        if (IsTargetDestroyed)
            return;

        BeginOnce();
        ShowProgress(Ease.GetProgress(elapsedFraction));
    }

    /// <summary>Plays the tween for one game step.</summary>
    internal void Advance(GameTime time)
    {
        if (IsDone)
            return;

        if (IsTargetDestroyed)
        {
            Kill();
            return;
        }

        elapsedSeconds += PlaybackSpeed * (IgnoresTimeScale ? time.UnscaledDeltaSeconds : time.DeltaSeconds);
        var playedSeconds = elapsedSeconds - DelaySeconds;
        if (playedSeconds < 0)
            return;

        BeginOnce();
        var completedLoops = GetCompletedLoops(playedSeconds);
        var playsForever = LoopCount < 0;
        if (!playsForever && completedLoops >= LoopCount)
        {
            SkipToEnd();
            return;
        }

        var elapsedFraction = Seconds <= 0 ? 1 : Math.Clamp(playedSeconds / Seconds - completedLoops, 0, 1);
        ShowProgress(GetProgressInLoop(completedLoops, elapsedFraction));
    }

    int GetCompletedLoops(float playedSeconds)
    {
        // a tween without a duration has played all its loops at once
        if (Seconds <= 0)
            return LoopCount;

        // the small addition ensures that a rounding error doesn't delay the end of a loop by a game step
        return (int)(playedSeconds / Seconds + 1e-4f);
    }

    float GetProgressInLoop(int completedLoops, float elapsedFraction)
    {
        var playsBackwards = LoopType == LoopType.Yoyo && completedLoops % 2 == 1;
        if (playsBackwards)
            return Ease.GetProgress(1 - elapsedFraction);

        var progress = Ease.GetProgress(elapsedFraction);
        return LoopType == LoopType.Incremental ? completedLoops + progress : progress;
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
