using System.Runtime.CompilerServices;

namespace Engine;

/// <summary>Something that runs over time and can be ended early.</summary>
public abstract class Tween : IWait
{
    protected Tween(object target)
    {
        Target = target;
        World.Current.Tweens.Add(this);
    }

    /// <summary>What it moves; tweens are found, completed and ended by it.</summary>
    public object Target { get; }

    public virtual float Seconds { get; init; }

    /// <summary>Seconds before it begins.</summary>
    public float Delay { get; init; }

    public Ease Ease { get; init; } = Ease.QuadOut;

    /// <summary>Runs on while game time is slowed or stopped.</summary>
    public bool IsUnscaled { get; init; }

    /// <summary>How often it plays: -1 for ever.</summary>
    public int Loops { get; init; } = 1;

    public LoopType LoopType { get; init; }

    /// <summary>Called once at its end; not when it is killed.</summary>
    public Action? OnEnd { get; set; }

    public bool IsPaused { get; set; }
    public bool IsDone { get; private set; }

    bool IWait.KeepWaiting => !IsDone;

    float elapsed;
    bool hasBegun;

    /// <summary>Ends it where it stands.</summary>
    public void Kill() => IsDone = true;

    /// <summary>Plays from its beginning again, also when it has ended.</summary>
    public void Restart()
    {
        elapsed = 0;
        Rewind();
        if (!IsDone)
            return;
        IsDone = false;
        World.Current.Tweens.Add(this);
    }

    protected virtual void Rewind() { }

    /// <summary>Jumps to its end and runs its end callback.</summary>
    public void Complete()
    {
        if (IsDone)
            return;
        if (!hasBegun)
            Begin();
        hasBegun = true;
        IsDone = true;
        Show(LoopType switch
        {
            LoopType.Yoyo when Loops % 2 == 0 => 0,
            LoopType.Incremental => Math.Max(1, Loops),
            _ => 1,
        });
        OnEnd?.Invoke();
    }

    /// <summary>Ready to be awaited: completes when it is done or killed.</summary>
    public TaskAwaiter GetAwaiter() => Run().GetAwaiter();

    Task Run()
    {
        if (IsDone)
            return Task.CompletedTask;
        var end = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        (ended ??= []).Add(end);
        return end.Task;
    }

    List<TaskCompletionSource>? ended;

    internal void ReleaseWaiters() => ended?.ForEach(static end => end.TrySetResult());

    /// <summary>Reads where the target stands.</summary>
    protected abstract void Begin();

    /// <summary>Puts the target to a share of the way; may lie a little outside 0 to 1, and far beyond where each loop goes on.</summary>
    protected abstract void Show(float share);

    /// <summary>Shows a share of its way as a part of something that has its own time.</summary>
    internal void ShowAsPart(float share)
    {
        if (Target is ILifetime { IsDestroyed: true })
            return;
        if (!hasBegun)
            Begin();
        hasBegun = true;
        Show(Ease.At(share));
    }

    internal void Advance(GameTime time)
    {
        if (IsDone || IsPaused)
            return;
        if (Target is ILifetime { IsDestroyed: true })
        {
            Kill();
            return;
        }
        elapsed += IsUnscaled ? time.UnscaledDelta : time.Delta;
        var played = elapsed - Delay;
        if (played < 0)
            return;
        if (!hasBegun)
            Begin();
        hasBegun = true;
        var round = Seconds <= 0 ? Loops : (int)(played / Seconds + 1e-4f);
        if (Loops >= 0 && round >= Loops)
        {
            Complete();
            return;
        }
        var share = Seconds <= 0 ? 1 : Math.Clamp(played / Seconds - round, 0, 1);
        Show(LoopType switch
        {
            LoopType.Yoyo when round % 2 == 1 => Ease.At(1 - share),
            LoopType.Incremental => round + Ease.At(share),
            _ => Ease.At(share),
        });
    }
}

/// <summary>How something plays when it plays more than once.</summary>
public enum LoopType
{
    /// <summary>From its beginning each time.</summary>
    Restart = 0,

    /// <summary>Every second time backwards.</summary>
    Yoyo = 1,

    /// <summary>Each time on from where it has come to. For tweens alone, not for sequences.</summary>
    Incremental = 2,
}
