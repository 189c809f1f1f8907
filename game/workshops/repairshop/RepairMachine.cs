namespace Vantor;

/// <summary>The repair shop's machine: a clamp holds the pieces of a broken item, and the blows of a hammer gradually move them closer together.</summary>
public sealed class RepairMachine : WorkshopMachine
{
    /// <summary>Seconds from one blow of the hammer to the next. The sound that the machine plays has the same rhythm.</summary>
    const double SecondsBetweenBlows = 1.2;
    const float LiftHeight = 0.3f, FallFraction = 0.12f, RestFraction = 0.3f, RaisedHammerHeight = 1.34f;

    /// <summary>The angle to which the arm with the hammer turns, so that the hood has space above the item, in degrees.</summary>
    const float ArmAngleBesideHood = -90;
    const float ArmTurnSeconds = 0.3f;

    /// <summary>States of the item's model during the repair, from pieces far apart to nearly whole.</summary>
    static readonly string[] repairStates = ["apart150", "apart130", "apart110", "apart90", "apart70", "apart50", "apart30"];

    const string FailedState = "apart170";

    static readonly ParticleStyle
        sparkStyle = ParticleStyle.Sparkles with
        {
            ParticlesAtStart = 9,
            MaxParticleCount = 20,
            LifetimeSeconds = 0.5f,
            StartArea = new(0.1f, 0, 0.1f),
            Speed = new(0, 1.1f, 0.5f),
            SpeedSpread = new(1.5f, 0.6f, 0.8f),
            Gravity = 5,
            SizeOverTime = new(0.3f, 0.22f, 0),
        },
        glitterStyle = ParticleStyle.Sparkles with
        {
            ParticlesAtStart = 16,
            MaxParticleCount = 16,
            StartArea = new(0.7f, 0.6f, 0.5f),
            Speed = new(0, 0.5f, 0.2f),
            SizeOverTime = new(0, 0.42f, 0),
        },
        smokeStyle = ParticleStyle.Smoke with
        {
            ModelName = "dust_piece",
            ParticlesAtStart = 16,
            ParticlesPerSecond = 0,
            MaxParticleCount = 16,
            LifetimeSeconds = 1.4f,
            StartArea = new(0.6f, 0.2f, 0.4f),
            Speed = new(0, 0.7f, 0.2f),
            SpeedSpread = new(0.5f, 0.3f, 0.3f),
            SizeOverTime = new(0.8f, 2.2f, 0),
        },
        springStyle = new()
        {
            ModelName = "loose_spring",
            ParticlesAtStart = 1,
            MaxParticleCount = 2,
            LifetimeSeconds = 1.7f,
            Speed = new(0.5f, 3.4f, 1.1f),
            Gravity = 6.5f,
            MaxTumbleDegreesPerSecond = 620,
            SizeOverTime = new(1.2f, 1.2f, 1),
        },
        screwStyle = new()
        {
            ModelName = "loose_screw",
            ParticlesAtStart = 4,
            MaxParticleCount = 4,
            LifetimeSeconds = 1.3f,
            Speed = new(-0.1f, 2.3f, 0.8f),
            SpeedSpread = new(1, 0.7f, 0.4f),
            Gravity = 6.5f,
            MaxTumbleDegreesPerSecond = 900,
            SizeOverTime = new(0.8f, 0.8f, 0.6f),
        };

    static readonly PlayAudioData successSound = new() { audioClip = AudioList.WORKSHOP_BELL, audioType = AudioType.SFX },
        failureSound = new() { audioClip = AudioList.REPAIR_SPRING, audioType = AudioType.SFX };

    SceneObject arm = null!, hammer = null!;
    ParticleEffect[] blowEffects = [], successEffects = [], failureEffects = [];
    float itemTop;

    /// <summary>The number of the hammer's last blow, counted since the game was started.</summary>
    int lastBlowNumber = -1;

    /// <summary>True in the frame in which the hammer comes down.</summary>
    bool isStriking;

    protected override string ModelName => "repair_machine";

    protected override string[] ItemModelStates => ["", .. repairStates, FailedState];

    public override bool CanNoiseBegin => isStriking;

    protected override float ItemSize => 0.72f;

    protected override void OnCreated()
    {
        base.OnCreated();
        arm = GetMachinePart("arm");
        hammer = GetMachinePart("hammer");
        blowEffects = [AddEffect(sparkStyle)];
        successEffects = [AddEffect(glitterStyle)];
        failureEffects = [AddEffect(smokeStyle), AddEffect(springStyle, 0.3f), AddEffect(screwStyle, 0.3f)];
    }

    protected override void OnItemAdded(RuntimeItemData item)
    {
        var itemModel = ItemModel!;
        itemModel.Look = ModelLook.Broken;
        itemModel.ModelStateName = repairStates[0];
        itemTop = itemModel.WorldBounds.Max.Y - Object.Position.Y;
        blowEffects[0].Object.LocalPosition = new(0, itemModel.WorldBounds.Size.Y, 0.1f);
    }

    protected override void ShowProgress(float progress)
    {
        // the hammer waits for the item
        if (IsItemArriving)
            return;

        // a blow is at each whole number, and the fraction is the progress to the next one
        var blowTime = World.Time.ScaledSeconds / SecondsBetweenBlows;
        var progressToNextBlow = (float)(blowTime % 1);
        var raisedFraction = GetRaisedFraction(phase: progressToNextBlow, RestFraction, FallFraction);
        SetHammerHeight(itemTop + raisedFraction * LiftHeight);

        // the item also changes when the machine begins to work and has missed some blows. But the noise must wait for the next blow
        var blowNumber = (int)blowTime;
        var isNewBlow = blowNumber != lastBlowNumber;
        var hasMissedBlows = blowNumber > lastBlowNumber + 1;
        isStriking = isNewBlow && !hasMissedBlows;
        lastBlowNumber = blowNumber;
        if (isNewBlow)
            HitItem(progress);
    }

    /// <summary>Moves the pieces of the item closer together, as far as the repair has progressed.</summary>
    void HitItem(float progress)
    {
        blowEffects[0].Play();
        var stateIndex = (int)(progress * repairStates.Length);
        ItemModel!.ModelStateName = repairStates[Math.Min(repairStates.Length - 1, stateIndex)];
        Object.TweenPositionShake(seconds: 0.16f, maxOffset: new(0, 0.018f, 0), joltsPerSecond: 12);
    }

    void SetHammerHeight(float height) => hammer.LocalPosition = hammer.LocalPosition with { Y = height };

    /// <summary>Raises the hammer, so that it is above all items while the machine doesn't work. Over a finished item, turns it away for the hood.</summary>
    protected override void OnStateChanged(bool hasJustFinished)
    {
        SetHammerHeight(RaisedHammerHeight);
        var armAngle = State == WorkshopMachineState.Finished ? ArmAngleBesideHood : 0;
        arm.TweenRotation(Maths.AnglesToRotation(new(0, armAngle, 0)), ArmTurnSeconds, Ease.QuadOut);
    }

    /// <summary>Changes the item's model to show the result, which was hidden until now: the item is whole or in pieces.</summary>
    protected override void OnHoodOpening(RuntimeItemData item)
    {
        if (ItemModel is not { } itemModel)
            return;

        var isWhole = item.state == ItemState.NORMAL;
        itemModel.Look = isWhole ? ModelLook.Normal : ModelLook.Broken;
        itemModel.ModelStateName = isWhole ? "" : FailedState;
    }

    protected override string GetWorkerFaceExpression(RuntimeItemData item) => item.state == ItemState.NORMAL ? HappyExpression : SadExpression;

    /// <summary>Plays the effects and the sound of a successful or failed repair.</summary>
    protected override void OnItemVisible(RuntimeItemData item)
    {
        var isWhole = item.state == ItemState.NORMAL;
        Array.ForEach(isWhole ? successEffects : failureEffects, static effect => effect.Play());
        Send(new TriggerAudio(isWhole ? successSound : failureSound));
        if (isWhole)
            FlashItem();
    }
}
