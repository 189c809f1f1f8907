namespace Engine;

/// <summary>An effect such as smoke, sparkles or confetti. It consists of small models that appear, fly and vanish.</summary>
public sealed class ParticleEffect : Component
{
    // the fraction of its lifetime in which a soft particle fades in; afterwards it fades out
    const float FadeInFraction = 0.12f;

    Particle[] particles = [];
    SceneMesh[] items = [];
    int liveParticleCount;
    float dueParticles;

    public ParticleStyle Style { get; set; } = ParticleStyle.Smoke;
    public ModelLibrary Library { get; set; } = ModelLibrary.Shared;

    /// <summary>True if the effect starts as soon as the component is enabled. Set it before the component is created.</summary>
    public bool PlaysOnEnable { get; set; } = true;

    /// <summary>True from <see cref="Play"/> to <see cref="Stop"/>, even if the component is disabled meanwhile.</summary>
    public bool IsPlaying { get; private set; }

    /// <summary>The number of visible particles.</summary>
    public int LiveParticleCount => liveParticleCount;

    /// <summary>Starts the effect. <see cref="ParticleStyle.ParticlesAtStart"/> particles appear immediately,
    /// and <see cref="ParticleStyle.ParticlesPerSecond"/>
    /// more in each second.</summary>
    public void Play()
    {
        IsPlaying = true;
        dueParticles = 0;
        for (var index = 0; index < Style.ParticlesAtStart; index++)
            AddParticle();
    }

    /// <summary>Lets no new particles appear. Those that are flying continue until they vanish.</summary>
    public void Stop() => IsPlaying = false;

    protected internal override void OnEnabled()
    {
        var model = Library.GetModel(Style.ModelName);
        var meshes = model.GetDetailLevels();
        string[] skins = ["", .. model.SkinNames];
        particles = new Particle[Style.MaxParticleCount];
        items = new SceneMesh[Style.MaxParticleCount];
        for (var index = 0; index < items.Length; index++)
        {
            items[index] = World.RenderScene.Add(meshes, model.GetPalette(skins[index % skins.Length]), castsShadow: false);
            items[index].IsVisible = false;
        }

        if (PlaysOnEnable)
            Play();
    }

    protected internal override void OnDisabled()
    {
        foreach (var item in items)
            World.RenderScene.Remove(item);
        liveParticleCount = 0;
    }

    void AddParticle()
    {
        if (liveParticleCount == particles.Length)
            return;

        var place = RandomVector();
        var away = Vector3.Zero;
        if (Style.OutwardSpeed > 0)
        {
            place /= new Vector3(MathF.Max(MathF.Abs(place.X), MathF.Abs(place.Z))) with { Y = 1 };
            away = Vector3.Normalize(place with { Y = 0 }) * Style.OutwardSpeed;
        }

        particles[liveParticleCount++] = new Particle
        {
            Position = Object.Position + place * Style.StartArea / 2,
            Velocity = Style.Speed + away + RandomVector() * Style.SpeedSpread,
            RotationAxis = Vector3.Normalize(RandomVector() + new Vector3(0, 0.01f, 0)),
            TurnRadiansPerSecond = RandomVector().X * Style.MaxTumbleDegreesPerSecond * MathF.PI / 180,
        };
    }

    Vector3 RandomVector() => new(RandomNumber(), RandomNumber(), RandomNumber());

    float RandomNumber() => World.Random.NextSingle() * 2 - 1;

    protected internal override void OnStep()
    {
        var delta = World.Time.DeltaSeconds;
        if (IsPlaying)
            for (dueParticles += Style.ParticlesPerSecond * delta; dueParticles >= 1; dueParticles--)
                AddParticle();
        for (var index = 0; index < liveParticleCount; index++)
        {
            ref var piece = ref particles[index];
            piece.ElapsedLifetimeFraction += delta / Style.LifetimeSeconds;
            if (piece.ElapsedLifetimeFraction >= 1)
            {
                piece = particles[--liveParticleCount];
                items[liveParticleCount].IsVisible = false;
                index--;
                continue;
            }

            piece.Velocity = (piece.Velocity - new Vector3(0, Style.Gravity * delta, 0)) * MathF.Max(0, 1 - Style.Drag * delta);
            piece.Position += piece.Velocity * delta;
            piece.AngleRadians += piece.TurnRadiansPerSecond * delta;
            var size = piece.ElapsedLifetimeFraction < 0.5f
                ? Maths.Lerp(Style.SizeOverTime.X, Style.SizeOverTime.Y, piece.ElapsedLifetimeFraction * 2)
                : Maths.Lerp(Style.SizeOverTime.Y, Style.SizeOverTime.Z, piece.ElapsedLifetimeFraction * 2 - 1);
            items[index].WorldMatrix = Matrix4x4.CreateScale(MathF.Max(0.001f, size))
                * Matrix4x4.CreateFromAxisAngle(piece.RotationAxis, piece.AngleRadians) * Matrix4x4.CreateTranslation(piece.Position);
            if (items[index].Palette.SurfaceKind == SurfaceKind.Soft)
                items[index].WalkedMetresOrFade = piece.ElapsedLifetimeFraction < FadeInFraction
                    ? 1 - piece.ElapsedLifetimeFraction / FadeInFraction
                    : (piece.ElapsedLifetimeFraction - FadeInFraction) / (1 - FadeInFraction);
            items[index].IsVisible = true;
        }
    }

    struct Particle
    {
        public Vector3 Position, Velocity, RotationAxis;
        public float ElapsedLifetimeFraction, AngleRadians, TurnRadiansPerSecond;
    }
}
