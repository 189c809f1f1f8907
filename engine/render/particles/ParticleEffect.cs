namespace Engine;

/// <summary>An effect such as smoke, sparkles or confetti. It consists of small models that appear, fly and vanish.</summary>
public sealed class ParticleEffect : Component
{
    // the fraction of its lifetime in which a soft particle fades in; afterwards it fades out
    const float Appearing = 0.12f;

    Particle[] pieces = [];
    StageItem[] items = [];
    int alive;
    float due;

    public ParticleStyle Style { get; set; } = ParticleStyle.Smoke;
    public ModelLibrary Library { get; set; } = ModelLibrary.Content;

    /// <summary>True if the effect starts as soon as the component is enabled. Set it before the component is created.</summary>
    public bool PlaysOnEnable { get; set; } = true;

    /// <summary>True from <see cref="Play"/> to <see cref="Stop"/>, even if the component is disabled meanwhile.</summary>
    public bool IsPlaying { get; private set; }

    /// <summary>The number of visible particles.</summary>
    public int Count => alive;

    /// <summary>Starts the effect. <see cref="ParticleStyle.Burst"/> particles appear at once, and <see cref="ParticleStyle.Rate"/> more in each
    /// second.</summary>
    public void Play()
    {
        IsPlaying = true;
        due = 0;
        for (var index = 0; index < Style.Burst; index++)
            Emit();
    }

    /// <summary>Lets no new particles appear. Those that are flying continue until they vanish.</summary>
    public void Stop() => IsPlaying = false;

    protected internal override void OnEnabled()
    {
        var model = Library.Get(Style.Model);
        var meshes = model.GetDetailLevels();
        string[] skins = ["", .. model.Skins];
        pieces = new Particle[Style.MaxCount];
        items = new StageItem[Style.MaxCount];
        for (var index = 0; index < items.Length; index++)
        {
            items[index] = World.Stage.Add(meshes, model.GetPalette(skins[index % skins.Length]), castsShadow: false);
            items[index].IsVisible = false;
        }
        if (PlaysOnEnable)
            Play();
    }

    protected internal override void OnDisabled()
    {
        foreach (var item in items)
            World.Stage.Remove(item);
        alive = 0;
    }

    void Emit()
    {
        if (alive == pieces.Length)
            return;
        var (place, away) = (RandomVector(), Vector3.Zero);
        if (Style.Outward > 0)
        {
            place /= new Vector3(MathF.Max(MathF.Abs(place.X), MathF.Abs(place.Z))) with { Y = 1 };
            away = Vector3.Normalize(place with { Y = 0 }) * Style.Outward;
        }
        pieces[alive++] = new Particle
        {
            Position = Object.Position + place * Style.Area / 2,
            Speed = Style.Speed + away + RandomVector() * Style.Spread,
            Axis = Vector3.Normalize(RandomVector() + new Vector3(0, 0.01f, 0)),
            Turn = RandomVector().X * Style.TumbleSpeed * MathF.PI / 180,
        };
    }

    Vector3 RandomVector() => new(RandomNumber(), RandomNumber(), RandomNumber());

    float RandomNumber() => World.Random.NextSingle() * 2 - 1;

    protected internal override void OnStep()
    {
        var delta = World.Time.Delta;
        if (IsPlaying)
            for (due += Style.Rate * delta; due >= 1; due--)
                Emit();
        for (var index = 0; index < alive; index++)
        {
            ref var piece = ref pieces[index];
            piece.Age += delta / Style.Lifetime;
            if (piece.Age >= 1)
            {
                piece = pieces[--alive];
                items[alive].IsVisible = false;
                index--;
                continue;
            }
            piece.Speed = (piece.Speed - new Vector3(0, Style.Gravity * delta, 0)) * MathF.Max(0, 1 - Style.Drag * delta);
            piece.Position += piece.Speed * delta;
            piece.Angle += piece.Turn * delta;
            var size = piece.Age < 0.5f ? Maths.Lerp(Style.Size.X, Style.Size.Y, piece.Age * 2) : Maths.Lerp(Style.Size.Y, Style.Size.Z, piece.Age * 2 - 1);
            items[index].Place = Matrix4x4.CreateScale(MathF.Max(0.001f, size))
                * Matrix4x4.CreateFromAxisAngle(piece.Axis, piece.Angle) * Matrix4x4.CreateTranslation(piece.Position);
            if (items[index].Palette.Kind == SurfaceKind.Soft)
                items[index].Motion = piece.Age < Appearing ? 1 - piece.Age / Appearing : (piece.Age - Appearing) / (1 - Appearing);
            items[index].IsVisible = true;
        }
    }

    struct Particle
    {
        public Vector3 Position, Speed, Axis;
        public float Age, Angle, Turn;
    }
}
