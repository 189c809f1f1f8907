namespace Engine;

/// <summary>Something a routine can wait for; asked once a frame.</summary>
public interface IWait
{
    bool KeepWaiting { get; }
}

/// <summary>Waits until the frame has been drawn.</summary>
public sealed class WaitEndOfFrame : IWait
{
    public static readonly WaitEndOfFrame One = new();

    public bool KeepWaiting => false;
}

/// <summary>Waits for scaled seconds of game time.</summary>
public sealed class WaitSeconds(float seconds) : IWait
{
    readonly GameTime time = World.Current.Time;
    readonly double end = World.Current.Time.Now + seconds;

    // half a step of tolerance, so that sums of steps meet whole seconds
    public bool KeepWaiting => time.Now < end - GameTime.StepLength / 2;
}

/// <summary>Waits for seconds on the clock, also while game time stands still.</summary>
public sealed class WaitRealSeconds(float seconds) : IWait
{
    readonly GameTime time = World.Current.Time;
    readonly double end = World.Current.Time.Real + seconds;

    public bool KeepWaiting => time.Real < end - 1e-6;
}

public sealed class WaitUntil(Func<bool> isTrue) : IWait
{
    public bool KeepWaiting => !isTrue();
}

public sealed class WaitWhile(Func<bool> isTrue) : IWait
{
    public bool KeepWaiting => isTrue();
}
