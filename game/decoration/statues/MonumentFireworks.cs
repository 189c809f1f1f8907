namespace Vantor;

/// <summary>The confetti and the fireworks around a complete monument.</summary>
static class MonumentFireworks
{
    const float SecondsBetweenRockets = 0.35f;

    /// <summary>The places on the ground from which the confetti is shot into the air.</summary>
    static readonly Vector3[] confettiPositions = [new(-7, 0.5f, 4), new(7, 0.5f, 4)];

    /// <summary>The places where the rockets burst, one after another. Their heights are relative to the top of the monument.</summary>
    static readonly Vector3[] burstPositions =
        [new(-8, 1, 0), new(7, 2, -2), new(-5, 3, -3), new(8, 0, -1), new(0, 5, -4), new(-8, 2, -2), new(7, 3, -3), new(-4, 4, -4)];

    static readonly ParticleStyle confettiStyle = ParticleStyle.Confetti with
    {
        ParticlesAtStart = 35,
        MaxParticleCount = 35,
        LifetimeSeconds = 3.4f,
        Speed = new(0, 15, 0),
        SpeedSpread = new(2, 5, 3),
        SizeOverTime = new(2.2f, 2.2f, 1.1f),
    };

    /// <summary>The stars of a rocket. Rockets have different colours.</summary>
    static readonly ParticleStyle[] rocketStyles = [.. ((string[])["red_star", "blue_star", "gold_star", "violet_star"]).Select(static star => new ParticleStyle
    {
        ModelName = $"firework_{star}",
        ParticlesAtStart = 26,
        MaxParticleCount = 26,
        LifetimeSeconds = 1.2f,
        Speed = Vector3.Zero,
        SpeedSpread = new(13),
        Gravity = 4,
        Drag = 2.6f,
        SizeOverTime = new(1.4f, 2, 0),
        MaxTumbleDegreesPerSecond = 180,
    })];

    /// <summary>Shoots the confetti into the air, and lets the rockets burst one after another.</summary>
    public static IEnumerator Play(SceneObject monument, float monumentHeight)
    {
        foreach (var position in confettiPositions)
            StatueModelComponent.PlayBurst(monument, confettiStyle, position);

        for (var index = 0; index < burstPositions.Length && !monument.IsDestroyed; index++)
        {
            var position = burstPositions[index] + new Vector3(0, monumentHeight, 0);
            StatueModelComponent.PlayBurst(monument, rocketStyles[index % rocketStyles.Length], position);
            yield return new WaitSeconds(SecondsBetweenRockets);
        }
    }
}
