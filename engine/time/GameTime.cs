namespace Engine;

/// <summary>Time as the game's logic sees it: 60 steps a second, whatever the screen does.</summary>
public sealed class GameTime
{
    public const int StepsPerSecond = 60;
    public const float StepLength = 1f / StepsPerSecond;

    readonly TimeProvider clock;
    readonly long start;

    internal GameTime(TimeProvider clock)
    {
        this.clock = clock;
        start = clock.GetTimestamp();
    }

    /// <summary>How fast scaled time runs; 0 stops it.</summary>
    public float Scale { get; set; } = 1;

    /// <summary>Scaled seconds of this step.</summary>
    public float Delta => StepLength * Scale;

    public float UnscaledDelta => StepLength;

    /// <summary>Scaled seconds since the start, at this step.</summary>
    public double Now { get; private set; }

    /// <summary>Unscaled seconds of all steps since the start.</summary>
    public double UnscaledNow { get; private set; }

    /// <summary>Seconds on the clock since the start; runs on between steps.</summary>
    public double Real => clock.GetElapsedTime(start).TotalSeconds;

    /// <summary>Steps since the start.</summary>
    public int FrameCount { get; private set; }

    internal void BeginStep()
    {
        FrameCount++;
        Now += Delta;
        UnscaledNow += UnscaledDelta;
    }
}
