namespace Vantor;

/// <summary>A burst of coins or dust that comes out of a collected item and falls to the floor. The coins then fly to the value of the collected items.
/// </summary>
public class AuctionMoneyParticles : Component
{
    /// <summary>When the first and the last coin of a burst arrive at the value of the collected items.</summary>
    public const float FirstArrivalSeconds = 1.25f, LastArrivalSeconds = 1.55f;

    static readonly ParticleStyle coinStyle = new()
    {
        ModelName = "coin_piece",
        ParticlesAtStart = 14,
        MaxParticleCount = 14,
        LifetimeSeconds = (FirstArrivalSeconds + LastArrivalSeconds) / 2,
        LifetimeSpread = (LastArrivalSeconds - FirstArrivalSeconds) / (FirstArrivalSeconds + LastArrivalSeconds),
        StartArea = new(0.3f),
        Speed = new(0, 3.4f, 0.4f),
        SpeedSpread = new(1.3f, 0.9f, 1),
        Gravity = 9,
        SizeOverTime = new(1, 1, 0.6f),
        MaxTumbleDegreesPerSecond = 720,
    };

    static readonly ParticleStyle dustStyle = coinStyle with
    {
        ModelName = "dust_piece",
        ParticlesAtStart = 10,
        MaxParticleCount = 10,
        LifetimeSeconds = 0.7f,
        LifetimeSpread = 0,
        Speed = new(0, 1.4f, 0.3f),
        Gravity = 2,
        SizeOverTime = new(0.5f, 1.2f, 0),
    };

    public SceneObject groundPosition = null!;
    public ParticleEffect particles = null!;

    readonly Listeners listeners = new();

    public static readonly PooledTemplate<AuctionMoneyParticles> MoneyTemplate = new("money", static parent => Build(parent, coinStyle)),
        DustTemplate = new("dust", static parent => Build(parent, dustStyle));

    static AuctionMoneyParticles Build(SceneObject parent, ParticleStyle style)
    {
        var root = new SceneObject("burst", parent);
        var particleEffect = root.Add<ParticleEffect>(particles =>
        {
            particles.Style = style;
            particles.PlaysOnEnable = false;
        });
        return root.Add<AuctionMoneyParticles>(burst =>
        {
            burst.groundPosition = new SceneObject("ground", root);
            burst.particles = particleEffect;
        });
    }

    protected override void OnCreated() => listeners.Add<TriggerDestroyMoneyParticles>(_ => Object.ReturnToPool());

    protected override void OnDestroyed() => listeners.RemoveAll();

    /// <summary>Lets all coins or all dust appear at once.</summary>
    /// <param name="endPoint">The point to which the coins fly at the end, or null.</param>
    public void PlayOnce(Vector3? endPoint = null)
    {
        particles.EndPoint = endPoint;
        particles.FloorHeight = groundPosition.Position.Y;

        // the particles appear when the effect starts, and continue to fall after it has stopped
        particles.Play();
        particles.Stop();
    }

    public void SetGroundPosition(float y) => groundPosition.Position = groundPosition.Position with { Y = y };
}
