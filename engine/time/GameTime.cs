namespace Engine;

/// <summary>The time of the game's logic. It has 60 steps per second, whatever the frame rate of the screen is.</summary>
public sealed class GameTime
{
    public const int StepsPerSecond = 60;
    public const float StepSeconds = 1f / StepsPerSecond;

    readonly TimeProvider clock;
    readonly long start;

    internal GameTime(TimeProvider clock)
    {
        this.clock = clock;
        start = clock.GetTimestamp();
    }

    /// <summary>The speed of scaled time, in which most of the game runs. 1 is normal, 0 stops it.</summary>
    public float TimeScale { get; set; } = 1;

    /// <summary>The length of a step in scaled seconds.</summary>
    public float DeltaSeconds => StepSeconds * TimeScale;

    public float UnscaledDeltaSeconds => StepSeconds;

    /// <summary>Seconds since the start of the game, up to this step. They pass more slowly or not at all while <see cref="TimeScale"/> is below
    /// 1.</summary>
    public double ScaledSeconds { get; private set; }

    /// <summary>Seconds since the start of the game, up to this step, independent of <see cref="TimeScale"/>.</summary>
    public double UnscaledSeconds { get; private set; }

    /// <summary>Seconds since the start of the game by the clock. Unlike the other times, this one also passes during a step.</summary>
    public double RealSeconds => clock.GetElapsedTime(start).TotalSeconds;

    /// <summary>The number of steps since the start of the game.</summary>
    public int StepCount { get; private set; }

    internal void BeginStep()
    {
        StepCount++;
        ScaledSeconds += DeltaSeconds;
        UnscaledSeconds += UnscaledDeltaSeconds;
    }
}
