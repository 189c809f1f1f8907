namespace Vantor;

/// <summary>The repair shop's machine. A clamp holds the pieces of a broken item, and each blow of a hammer moves them closer together.</summary>
public sealed class RepairMachine : WorkMachine
{
    /// <summary>The seconds from one blow to the next, which match the sound.</summary>
    const double Beat = 1.2;
    const float Lift = 0.3f, Falls = 0.12f, Rests = 0.3f;

    /// <summary>The states of the item's model, from pieces far apart to nearly whole.</summary>
    static readonly string[] steps = ["apart300", "apart240", "apart190", "apart140", "apart100", "apart60", "apart30"];

    const string Failed = "apart170";

    static readonly ParticleStyle
        sparks = ParticleStyle.Sparkles with { Burst = 9, Most = 20, Life = 0.5f, Area = new(0.1f, 0, 0.1f), Speed = new(0, 1.1f, 0.5f), Spread = new(1.5f, 0.6f, 0.8f), Gravity = 5, Size = new(0.3f, 0.22f, 0) },
        glitter = ParticleStyle.Sparkles with { Burst = 16, Most = 16, Area = new(0.7f, 0.6f, 0.5f), Speed = new(0, 0.5f, 0.2f), Size = new(0, 0.42f, 0) },
        smoke = ParticleStyle.Smoke with { Model = "dust_piece", Burst = 16, Rate = 0, Most = 16, Life = 1.4f, Area = new(0.6f, 0.2f, 0.4f), Speed = new(0, 0.7f, 0.2f), Spread = new(0.5f, 0.3f, 0.3f), Size = new(0.8f, 2.2f, 0) },
        springs = new() { Model = "loose_spring", Burst = 1, Most = 2, Life = 1.7f, Speed = new(0.5f, 3.4f, 1.1f), Gravity = 6.5f, Tumble = 620, Size = new(1.2f, 1.2f, 1) },
        screws = new() { Model = "loose_screw", Burst = 4, Most = 4, Life = 1.3f, Speed = new(-0.1f, 2.3f, 0.8f), Spread = new(1, 0.7f, 0.4f), Gravity = 6.5f, Tumble = 900, Size = new(0.8f, 0.8f, 0.6f) };

    static readonly PlayAudioData ring = new() { audioClip = AudioList.WORKSHOP_BELL, audioType = AudioType.SFX }, spring = new() { audioClip = AudioList.REPAIR_SPRING, audioType = AudioType.SFX };

    SceneObject hammer = null!;
    Particles[] blow = [], success = [], failure = [];
    float top;
    int beats = -1;

    protected override string ModelName => "repair_machine";

    protected override string[] FindStates => ["", .. steps, Failed];

    protected override float FindSize => 0.64f;

    protected override void OnCreated()
    {
        base.OnCreated();
        hammer = Part("hammer");
        blow = [Effect(sparks)];
        success = [Effect(glitter)];
        failure = [Effect(smoke), Effect(springs, 0.3f), Effect(screws, 0.3f)];
    }

    protected override void Laid(RuntimeItemData item)
    {
        var find = Find!;
        find.Look = Look.Broken;
        find.State = steps[0];
        top = find.Bounds.Max.Y - Object.Position.Y;
        blow[0].Object.LocalPosition = new(0, find.Bounds.Size.Y, 0.1f);
    }

    protected override void Work(float share)
    {
        var beat = World.Time.Now / Beat;
        var phase = (float)(beat % 1);
        // the hammer rests, rises slowly, and falls
        var height = phase < Rests ? 0 : phase < 1 - Falls ? Ease.QuadInOut.At((phase - Rests) / (1 - Falls - Rests)) : 1 - Ease.QuadIn.At((phase - 1 + Falls) / Falls);
        hammer.LocalPosition = new(0, top + height * Lift, 0);
        if ((int)beat == beats)
            return;
        beats = (int)beat;
        blow[0].Play();
        Find!.State = steps[Math.Min(steps.Length - 1, (int)(share * steps.Length))];
        Object.TweenShake(0.16f, new(0, 0.018f, 0), 12);
    }

    protected override void Changed(bool isFinished) => hammer.LocalPosition = new(0, 1.34f, 0);

    /// <summary>Shows whether the item is whole or in pieces, which wasn't visible before.</summary>
    protected override void Uncovered(RuntimeItemData item)
    {
        if (Find is not { } find)
            return;
        var isWhole = item.state == ItemState.NORMAL;
        find.Look = isWhole ? Look.Normal : Look.Broken;
        find.State = isWhole ? "" : Failed;
    }

    protected override string MoodAt(RuntimeItemData item) => item.state == ItemState.NORMAL ? Glad : Sorry;

    /// <summary>Plays the effects and the sound of a success or of a failure.</summary>
    protected override void Seen(RuntimeItemData item)
    {
        var isWhole = item.state == ItemState.NORMAL;
        Array.ForEach(isWhole ? success : failure, static effect => effect.Play());
        Send(new TriggerAudio(isWhole ? ring : spring));
        if (isWhole)
            Gleam();
    }
}
