namespace Engine;

/// <summary>An effect such as smoke, sparkles or confetti. It consists of small models that appear, fly and vanish.</summary>
public sealed class ParticleEffect : Component
{
    // the fraction of its lifetime in which a soft particle fades in; afterwards it fades out
    const float FadeInFraction = 0.12f;

    // the fraction of its lifetime after which a particle flies to the end point
    const float EndFlightStart = 0.68f;

    // the scale of a particle whose size is 0
    const float MinScale = 0.001f;

    /// <summary>The particles that are flying, followed by unused places. Each one is shown by the mesh with the same index.</summary>
    Particle[] particles = [];
    SceneMesh[] meshes = [];
    int liveParticleCount;

    /// <summary>How many particles must still appear. The fraction is kept for the next step.</summary>
    float dueParticles;

    public ParticleStyle Style { get; set; } = ParticleStyle.Smoke;
    public ModelLibrary Library { get; set; } = ModelLibrary.Shared;

    /// <summary>True if the effect starts each time the component is enabled, until it is stopped. Set it before the component is created.</summary>
    public bool PlaysOnEnable { get; set; } = true;

    /// <summary>The height at which falling particles land and come to rest. Null if they fall until they vanish.</summary>
    public float? FloorHeight { get; set; }

    /// <summary>The point to which the particles fly at the end of their lifetime, such as coins that are collected. Null if they have none.</summary>
    public Vector3? EndPoint { get; set; }

    /// <summary>True from <see cref="Play"/> to <see cref="Stop"/>, even if the component is disabled meanwhile.</summary>
    public bool IsPlaying { get; private set; }

    /// <summary>The number of visible particles.</summary>
    public int LiveParticleCount => liveParticleCount;

    /// <summary>Starts the effect. <see cref="ParticleStyle.ParticlesAtStart"/> particles appear immediately, and
    /// <see cref="ParticleStyle.ParticlesPerSecond"/> more in each second.</summary>
    public void Play()
    {
        IsPlaying = true;
        dueParticles = 0;
        for (var index = 0; index < Style.ParticlesAtStart; index++)
            AddParticle();
    }

    /// <summary>Lets no new particles appear, even if the component is enabled again. Those that are flying continue until they vanish.</summary>
    public void Stop() => IsPlaying = PlaysOnEnable = false;

    protected internal override void OnEnabled()
    {
        particles = new Particle[Style.MaxParticleCount];
        CreateMeshes();
        if (PlaysOnEnable)
            Play();
    }

    /// <summary>Creates an invisible mesh for each possible particle. The particles use the model's colours and those of its skins in turn.</summary>
    void CreateMeshes()
    {
        var model = Library.GetModel(Style.ModelName);
        var detailLevels = model.GetDetailLevels();
        string[] skins = ["", .. model.SkinNames];
        meshes = new SceneMesh[Style.MaxParticleCount];
        for (var index = 0; index < meshes.Length; index++)
        {
            var palette = model.GetPalette(skins[index % skins.Length]);
            meshes[index] = World.RenderScene.Add(detailLevels, palette, castsShadow: false);
            meshes[index].IsVisible = false;
        }
    }

    protected internal override void OnDisabled()
    {
        foreach (var mesh in meshes)
            World.RenderScene.Remove(mesh);
        liveParticleCount = 0;
    }

    /// <summary>Lets a new particle appear at random in the start area, unless the largest number of particles is already flying.</summary>
    void AddParticle()
    {
        if (liveParticleCount == particles.Length)
            return;

        // from -1 to 1 on each axis of the start area
        var placeInArea = GetRandomVector();
        var outwardVelocity = Vector3.Zero;
        if (Style.OutwardSpeed > 0)
        {
            // moves the place to one of the four sides of the area
            var distanceFromCentre = MathF.Max(MathF.Abs(placeInArea.X), MathF.Abs(placeInArea.Z));
            placeInArea.X /= distanceFromCentre;
            placeInArea.Z /= distanceFromCentre;
            outwardVelocity = Vector3.Normalize(placeInArea with { Y = 0 }) * Style.OutwardSpeed;
        }

        if (Style.HasRoundTop)
            placeInArea = RoundUpperEdges(placeInArea);

        particles[liveParticleCount++] = new Particle
        {
            Position = Object.Position + placeInArea * Style.StartArea / 2,
            Velocity = Style.Speed + outwardVelocity + GetRandomVector() * Style.SpeedSpread,
            RotationAxis = GetRandomDirection(),
            TurnRadiansPerSecond = GetRandomVector().X * Style.MaxTumbleDegreesPerSecond * MathF.PI / 180,
        };
    }

    /// <summary>Moves a place in a cube towards the centre if it is near an upper edge, so that the cube becomes round there.</summary>
    /// <param name="place">The place in the cube. Its coordinates go from -1 to 1.</param>
    static Vector3 RoundUpperEdges(Vector3 place)
    {
        if (place.Y <= 0)
            return place;

        // the factor is 1 on the sides and on the top, and smallest at the edges between them
        var distanceFromAxis = MathF.Max(MathF.Abs(place.X), MathF.Abs(place.Z));
        var roundLength = MathF.Pow(MathF.Pow(distanceFromAxis, 3) + MathF.Pow(place.Y, 3), 1 / 3f);
        return place * MathF.Max(distanceFromAxis, place.Y) / roundLength;
    }

    /// <summary>Returns a vector with random numbers from -1 to 1.</summary>
    Vector3 GetRandomVector() => new(GetRandomNumber(), GetRandomNumber(), GetRandomNumber());

    /// <summary>Returns a random vector with the length 1.</summary>
    Vector3 GetRandomDirection()
    {
        // the small addition gives a direction even to the vector (0, 0, 0)
        return Vector3.Normalize(GetRandomVector() + new Vector3(0, 0.01f, 0));
    }

    float GetRandomNumber() => World.Random.NextSingle() * 2 - 1;

    protected internal override void OnStep()
    {
        var deltaSeconds = World.Time.DeltaSeconds;
        if (IsPlaying)
            AddDueParticles(deltaSeconds);

        for (var index = 0; index < liveParticleCount; index++)
        {
            ref var particle = ref particles[index];
            particle.LifetimeFraction += deltaSeconds / GetLifetimeSeconds(particle);
            if (particle.LifetimeFraction >= 1)
            {
                RemoveParticle(index);
                // the last particle has taken this place, and must be moved too
                index--;
                continue;
            }

            if (EndPoint is { } endPoint && particle.LifetimeFraction > EndFlightStart)
                FlyToEndPoint(ref particle, endPoint, deltaSeconds);
            else
                Move(ref particle, deltaSeconds);
            ShowParticle(particle, meshes[index]);
        }
    }

    /// <summary>Returns how long a particle lives. The axis is random, and makes a further random number unnecessary.</summary>
    float GetLifetimeSeconds(in Particle particle) => Style.LifetimeSeconds * (1 + particle.RotationAxis.Y * Style.LifetimeSpread);

    void AddDueParticles(float deltaSeconds)
    {
        dueParticles += Style.ParticlesPerSecond * deltaSeconds;
        for (; dueParticles >= 1; dueParticles--)
            AddParticle();
    }

    /// <summary>Removes a particle, and moves the last one to its place.</summary>
    void RemoveParticle(int index)
    {
        liveParticleCount--;
        particles[index] = particles[liveParticleCount];
        meshes[liveParticleCount].IsVisible = false;
    }

    void Move(ref Particle particle, float deltaSeconds)
    {
        var velocityAfterGravity = particle.Velocity - new Vector3(0, Style.Gravity * deltaSeconds, 0);
        particle.Velocity = velocityAfterGravity * MathF.Max(0, 1 - Style.Drag * deltaSeconds);
        particle.Position += particle.Velocity * deltaSeconds;
        particle.AngleRadians += particle.TurnRadiansPerSecond * deltaSeconds;

        // a particle that begins below the floor first flies out of it
        var isFalling = particle.Velocity.Y <= 0;
        if (isFalling && FloorHeight is { } height && particle.Position.Y <= height)
            LayOnFloor(ref particle, height);
    }

    /// <summary>Moves a particle closer to the end point, faster and faster. It arrives there at the end of its lifetime.</summary>
    void FlyToEndPoint(ref Particle particle, Vector3 endPoint, float deltaSeconds)
    {
        var progress = GetFlightProgress(particle.LifetimeFraction);
        var progressBefore = GetFlightProgress(particle.LifetimeFraction - deltaSeconds / GetLifetimeSeconds(particle));
        var fractionOfWayLeft = (progress - progressBefore) / (1 - progressBefore);
        particle.Position = Vector3.Lerp(particle.Position, endPoint, fractionOfWayLeft);

        static float GetFlightProgress(float lifetimeFraction)
        {
            var progress = Math.Max(0, (lifetimeFraction - EndFlightStart) / (1 - EndFlightStart));
            return progress * progress;
        }
    }

    static void LayOnFloor(ref Particle particle, float height)
    {
        particle.Position.Y = height;
        particle.Velocity = Vector3.Zero;

        // the particle lies flat
        particle.AngleRadians = 0;
        particle.TurnRadiansPerSecond = 0;
    }

    void ShowParticle(in Particle particle, SceneMesh mesh)
    {
        // the axis is random, and makes further random numbers for the size unnecessary
        var ownSize = 1 + particle.RotationAxis.X * Style.SizeSpread;
        var scale = MathF.Max(MinScale, GetSize(particle.LifetimeFraction) * ownSize);
        mesh.WorldMatrix = Matrix4x4.CreateScale(scale)
            * Matrix4x4.CreateFromAxisAngle(particle.RotationAxis, particle.AngleRadians)
            * Matrix4x4.CreateTranslation(particle.Position);
        if (mesh.SurfaceKind == SurfaceKind.Soft)
            mesh.Transparency = GetTransparency(particle.LifetimeFraction);
        mesh.IsVisible = true;
    }

    /// <summary>Returns the size of a particle, as a multiple of the model's size.</summary>
    float GetSize(float lifetimeFraction)
    {
        var (startSize, middleSize, endSize) = (Style.SizeOverTime.X, Style.SizeOverTime.Y, Style.SizeOverTime.Z);
        return lifetimeFraction < 0.5f
            ? Maths.Lerp(startSize, middleSize, lifetimeFraction * 2)
            : Maths.Lerp(middleSize, endSize, lifetimeFraction * 2 - 1);
    }

    /// <summary>Returns the transparency of a soft particle, which fades in quickly and then fades out slowly.</summary>
    static float GetTransparency(float lifetimeFraction) => lifetimeFraction < FadeInFraction
        ? 1 - lifetimeFraction / FadeInFraction
        : (lifetimeFraction - FadeInFraction) / (1 - FadeInFraction);

    struct Particle
    {
        public Vector3 Position, Velocity, RotationAxis;

        /// <summary>How much of its lifetime has passed, from 0 to 1.</summary>
        public float LifetimeFraction;
        public float AngleRadians, TurnRadiansPerSecond;
    }
}
