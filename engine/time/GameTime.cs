namespace Engine;

/// <summary>The time of the game's logic. It has 60 steps per second, whatever the frame rate of the screen is.</summary>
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

    /// <summary>The speed of scaled time. 1 is normal, 0 stops it.</summary>
    public float Scale { get; set; } = 1;

    /// <summary>The length of a step in scaled seconds.</summary>
    public float Delta => StepLength * Scale;

    public float UnscaledDelta => StepLength;

    /// <summary>Scaled seconds since the start of the game, up to this step.</summary>
    public double Now { get; private set; }

    /// <summary>Unscaled seconds since the start of the game, up to this step.</summary>
    public double UnscaledNow { get; private set; }

    /// <summary>Real seconds since the start of the game. They also pass during a step.</summary>
    public double RealSeconds => clock.GetElapsedTime(start).TotalSeconds;

    /// <summary>The number of steps since the start of the game.</summary>
    public int StepCount { get; private set; }

    internal void BeginStep()
    {
        StepCount++;
        Now += Delta;
        UnscaledNow += UnscaledDelta;
    }
}
