namespace Engine;

/// <summary>The time of the game's logic. It has 60 steps per second, whatever the frame rate of the screen is.</summary>
public sealed class GameTime
{
    public const int StepsPerSecond = 60;
    public const float StepSeconds = 1f / StepsPerSecond;

    /// <summary>The number of seconds after which <see cref="AnimationSeconds"/> starts again at 0. <c>MathF.Sin(AnimationSeconds * factor)</c> doesn't jump
    /// then, because 100 times the factor is a whole number.</summary>
    const double AnimationPeriod = 200 * Math.PI;

    readonly TimeProvider clock;
    readonly long startTimestamp;

    internal GameTime(TimeProvider clock)
    {
        this.clock = clock;
        startTimestamp = clock.GetTimestamp();
    }

    /// <summary>The speed of scaled time, in which most of the game runs. 1 is normal, 0 stops it.</summary>
    public float TimeScale { get; set; } = 1;

    /// <summary>The length of a step in scaled seconds.</summary>
    public float DeltaSeconds => StepSeconds * TimeScale;

    public float UnscaledDeltaSeconds => StepSeconds;

    /// <summary>Seconds since the start of the game, up to the current game step. They pass more slowly while <see cref="TimeScale"/> is below 1, and not at
    /// all while it is 0.</summary>
    public double ScaledSeconds { get; private set; }

    /// <summary>Seconds since the start of the game, up to the current game step, independent of <see cref="TimeScale"/>.</summary>
    public double UnscaledSeconds { get; private set; }

    /// <summary>Scaled seconds for repeating movements, such as <c>MathF.Sin(AnimationSeconds * 1.3f)</c>. The factor can have at most two decimals. The
    /// seconds start again at 0 every few minutes, because a float is too imprecise for smooth movements when the game has been running for days.</summary>
    public float AnimationSeconds => (float)(ScaledSeconds % AnimationPeriod);

    /// <summary>Like <see cref="AnimationSeconds"/>, but independent of <see cref="TimeScale"/>.</summary>
    public float UnscaledAnimationSeconds => (float)(UnscaledSeconds % AnimationPeriod);

    /// <summary>Seconds since the start of the game by the clock. Unlike <see cref="UnscaledSeconds"/>, this value also grows while a game step is
    /// running.</summary>
    public double RealSeconds => clock.GetElapsedTime(startTimestamp).TotalSeconds;

    /// <summary>The number of game steps since the start of the game.</summary>
    public int StepCount { get; private set; }

    internal void BeginStep()
    {
        StepCount++;
        ScaledSeconds += DeltaSeconds;
        UnscaledSeconds += UnscaledDeltaSeconds;
    }
}
