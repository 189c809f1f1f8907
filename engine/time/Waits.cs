namespace Engine;

/// <summary>A condition that a routine can wait for. It is checked in each game step.</summary>
public interface IWaitCondition
{
    bool ShouldKeepWaiting { get; }
}

/// <summary>A pause in a routine until the frame has been drawn.</summary>
public sealed class WaitEndOfFrame : IWaitCondition
{
    public static readonly WaitEndOfFrame Instance = new();

    // no condition of its own: the world continues the routine after drawing
    public bool ShouldKeepWaiting => false;
}

/// <summary>A pause in a routine, in seconds of game time, which can be slowed or stopped.</summary>
public sealed class WaitSeconds(float seconds) : IWaitCondition
{
    readonly GameTime time = World.Current.Time;
    readonly double end = World.Current.Time.ScaledSeconds + seconds;

    // ends up to half a step early; otherwise, a rounding error could make the pause a whole step longer
    public bool ShouldKeepWaiting => time.ScaledSeconds < end - GameTime.StepSeconds / 2;
}

/// <summary>A pause in a routine, in real seconds, which pass even while game time is stopped.</summary>
public sealed class WaitRealSeconds(float seconds) : IWaitCondition
{
    readonly GameTime time = World.Current.Time;
    readonly double end = World.Current.Time.RealSeconds + seconds;

    // ends up to a microsecond early, so that a rounding error doesn't make the pause a step longer
    public bool ShouldKeepWaiting => time.RealSeconds < end - 1e-6;
}

/// <summary>A pause in a routine until a function returns true.</summary>
public sealed class WaitUntil(Func<bool> isTrue) : IWaitCondition
{
    public bool ShouldKeepWaiting => !isTrue();
}

/// <summary>A pause in a routine until a function returns false.</summary>
public sealed class WaitWhile(Func<bool> isTrue) : IWaitCondition
{
    public bool ShouldKeepWaiting => isTrue();
}
