namespace Vantor;

/// <summary>The repair shop's machine: a clamp holds the pieces of a broken item, and each blow of a hammer moves them closer together.</summary>
public sealed class RepairMachine : WorkshopMachine
{
    /// <summary>Seconds from one blow of the hammer to the next. They match the sound.</summary>
    const double BeatSeconds = 1.2;
    const float LiftHeight = 0.3f, FallShare = 0.12f, RestShare = 0.3f;

    /// <summary>States of the item's model during the repair, from pieces far apart to nearly whole.</summary>
    static readonly string[] repairStates = ["apart300", "apart240", "apart190", "apart140", "apart100", "apart60", "apart30"];

    const string FailedState = "apart170";

    static readonly ParticleStyle
        sparks = ParticleStyle.Sparkles with
        {
            Burst = 9,
            MaxCount = 20,
            Lifetime = 0.5f,
            Area = new(0.1f, 0, 0.1f),
            Speed = new(0, 1.1f, 0.5f),
            Spread = new(1.5f, 0.6f, 0.8f),
            Gravity = 5,
            Size = new(0.3f, 0.22f, 0),
        },
        glitter = ParticleStyle.Sparkles with { Burst = 16, MaxCount = 16, Area = new(0.7f, 0.6f, 0.5f), Speed = new(0, 0.5f, 0.2f), Size = new(0, 0.42f, 0) },
        smoke = ParticleStyle.Smoke with
        {
            Model = "dust_piece",
            Burst = 16,
            Rate = 0,
            MaxCount = 16,
            Lifetime = 1.4f,
            Area = new(0.6f, 0.2f, 0.4f),
            Speed = new(0, 0.7f, 0.2f),
            Spread = new(0.5f, 0.3f, 0.3f),
            Size = new(0.8f, 2.2f, 0),
        },
        springs = new()
        {
            Model = "loose_spring",
            Burst = 1,
            MaxCount = 2,
            Lifetime = 1.7f,
            Speed = new(0.5f, 3.4f, 1.1f),
            Gravity = 6.5f,
            TumbleSpeed = 620,
            Size = new(1.2f, 1.2f, 1),
        },
        screws = new()
        {
            Model = "loose_screw",
            Burst = 4,
            MaxCount = 4,
            Lifetime = 1.3f,
            Speed = new(-0.1f, 2.3f, 0.8f),
            Spread = new(1, 0.7f, 0.4f),
            Gravity = 6.5f,
            TumbleSpeed = 900,
            Size = new(0.8f, 0.8f, 0.6f),
        };

    static readonly PlayAudioData ring = new() { audioClip = AudioList.WORKSHOP_BELL, audioType = AudioType.SFX },
        spring = new() { audioClip = AudioList.REPAIR_SPRING, audioType = AudioType.SFX };

    SceneObject hammer = null!;
    ParticleEffect[] blow = [], success = [], failure = [];
    float top;
    int beats = -1;

    protected override string ModelName => "repair_machine";

    protected override string[] ItemStates => ["", .. repairStates, FailedState];

    protected override float ItemSize => 0.64f;

    protected override void OnCreated()
    {
        base.OnCreated();
        hammer = GetPart("hammer");
        blow = [AddEffect(sparks)];
        success = [AddEffect(glitter)];
        failure = [AddEffect(smoke), AddEffect(springs, 0.3f), AddEffect(screws, 0.3f)];
    }

    protected override void OnItemAdded(RuntimeItemData item)
    {
        var itemModel = ItemModel!;
        itemModel.Look = Look.Broken;
        itemModel.State = repairStates[0];
        top = itemModel.Bounds.Max.Y - Object.Position.Y;
        blow[0].Object.LocalPosition = new(0, itemModel.Bounds.Size.Y, 0.1f);
    }

    protected override void ShowProgress(float progress)
    {
        var beat = World.Time.Now / BeatSeconds;
        var phase = (float)(beat % 1);
        // the hammer rests, rises slowly, and falls
        var height = phase < RestShare ? 0 : phase < 1 - FallShare ? Ease.QuadInOut.At((phase - RestShare) / (1 - FallShare - RestShare))
            : 1 - Ease.QuadIn.At((phase - 1 + FallShare) / FallShare);
        hammer.LocalPosition = new(0, top + height * LiftHeight, 0);
        if ((int)beat == beats)
            return;
        beats = (int)beat;
        blow[0].Play();
        ItemModel!.State = repairStates[Math.Min(repairStates.Length - 1, (int)(progress * repairStates.Length))];
        Object.TweenShake(0.16f, new(0, 0.018f, 0), 12);
    }

    protected override void OnStateChanged(bool isFinished) => hammer.LocalPosition = new(0, 1.34f, 0);

    /// <summary>Changes the item's model to show the result, which was hidden until now: the item is whole or in pieces.</summary>
    protected override void OnHoodOpening(RuntimeItemData item)
    {
        if (ItemModel is not { } itemModel)
            return;
        var isWhole = item.state == ItemState.NORMAL;
        itemModel.Look = isWhole ? Look.Normal : Look.Broken;
        itemModel.State = isWhole ? "" : FailedState;
    }

    protected override string GetExpression(RuntimeItemData item) => item.state == ItemState.NORMAL ? HappyExpression : SadExpression;

    /// <summary>Plays the effects and the sound of a success or of a failure.</summary>
    protected override void OnItemVisible(RuntimeItemData item)
    {
        var isWhole = item.state == ItemState.NORMAL;
        Array.ForEach(isWhole ? success : failure, static effect => effect.Play());
        Send(new TriggerAudio(isWhole ? ring : spring));
        if (isWhole)
            FlashItem();
    }
}
