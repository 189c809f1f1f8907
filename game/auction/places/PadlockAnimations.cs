using Vantor.Scout;

namespace Vantor;

/// <summary>Five animations that open a padlock. In each, another tool works on the lock for a second, and then the lock falls off.</summary>
public static class PadlockAnimations
{
    public const int AnimationCount = 5;

    const float ArrivalSeconds = 0.6f, WorkSeconds = 0.54f, FallSeconds = 0.3f, BounceSeconds = 0.6f;

    /// <summary>How long the fallen lock lies on the floor, in seconds. By then, the camera has moved past it into the storage unit.</summary>
    const float LieSeconds = 1.45f;

    /// <summary>How far in front of its former place the lock first touches the floor, and where it finally lies, in metres. Doors don't touch it there.</summary>
    const float LandingZ = 0.75f, RestingZ = 1.75f;

    /// <summary>How far the lock leans back when it first touches the floor, and when it lies flat on its back, in degrees.</summary>
    const float LandingLeanDegrees = 35, FlatDegrees = 90;

    /// <summary>How far the lock turns to the side until it lies still, in degrees.</summary>
    const float RestingTurnDegrees = 28;

    /// <summary>Half of the lock's thickness, in metres.</summary>
    const float HalfThickness = 0.08f;

    /// <summary>The angles of a tool in degrees. It comes from the upper right, so that the player sees its side.</summary>
    static readonly Vector3 usualToolAngles = new(-20, 50, 0);

    /// <summary>The way from the lock to a point beyond the right edge of the screen, where the tools come from.</summary>
    static readonly Vector3 wayOffScreen = new(3, 1, 0.5f);

    /// <summary>Shows a tool at one moment of its work on the lock. The progress goes from 0 to 1.</summary>
    delegate void PadlockToolAnimation(ModelView tool, ModelView padlock, float progress);

    static readonly PadlockTool key = new("opener_key", AudioList.PADLOCK_OPEN, MakesSparks: false, TurnKey);

    static readonly PadlockTool[] tools =
    [
        key,
        new("opener_padlock_pliers", AudioList.PADLOCK_PLIERS, MakesSparks: false, CutWithPliers),
        new("opener_grinder", AudioList.PADLOCK_GRINDER, MakesSparks: true, Grind),
        new("opener_chainsaw", AudioList.PADLOCK_CHAINSAW, MakesSparks: true, Saw),
        new("opener_torch", AudioList.PADLOCK_TORCH, MakesSparks: true, Melt),
    ];

    static readonly ParticleStyle sparks = ParticleStyle.Sparkles with
    {
        ParticlesAtStart = 0,
        ParticlesPerSecond = 46,
        MaxParticleCount = 30,
        LifetimeSeconds = 0.45f,
        StartArea = new(0.06f),
        Speed = new(0.4f, 1.2f, 1.4f),
        SpeedSpread = new(1.2f, 0.9f, 0.8f),
        Gravity = 6,
        SizeOverTime = new(0.16f, 0.12f, 0),
    };

    /// <summary>Creates one animation for each tool that can open a padlock, such as a key or a chainsaw. The door plays one of them when it opens.</summary>
    /// <param name="lockHeightAboveFloor">The height of the lock above the floor, in metres.</param>
    /// <param name="doorOpener">Opens the door as soon as the lock is open.</param>
    public static List<Animator> BuildAnimators(SceneObject parent, float lockHeightAboveFloor, AuctionLockAnimation doorOpener)
    {
        var animators = new List<Animator>();
        foreach (var tool in tools)
            animators.Add(BuildAnimator(new SceneObject(tool.ModelName, parent), tool, lockHeightAboveFloor, doorOpener));
        return animators;
    }

    /// <summary>Creates a padlock, a tool, and the animation in which the tool opens the lock and the lock falls to the floor.</summary>
    static Animator BuildAnimator(SceneObject parent, PadlockTool tool, float lockHeightAboveFloor, AuctionLockAnimation doorOpener)
    {
        var padlock = new SceneObject("padlock", parent).Add<ModelView>(static view => view.ModelName = "unit_lock");
        ScoutAuctionTag.AddToPadlock(padlock.Object);

        // the shadow of a long tool would cover half of the door
        var toolView = new SceneObject("tool", parent).Add<ModelView>(view =>
        {
            view.ModelName = tool.ModelName;
            view.CastsShadow = false;
        });
        var sparkParticles = tool.MakesSparks ? AddSparks(parent) : null;
        var audio = AddAudio(parent, tool);

        return parent.Add<Animator>()
            .AddState(new("shut") { OnEntered = HangUpPadlock })
            .AddState(new("arrive", ArrivalSeconds) { OnEntered = ShowTool, ShowAtProgress = ShowArrival, NextStateName = "work" })
            .AddState(new("work", WorkSeconds) { OnEntered = () => sparkParticles?.Play(), ShowAtProgress = ShowWork, NextStateName = "fall" })
            .AddState(new("fall", FallSeconds)
            {
                OnEntered = OpenPadlock,
                ShowAtProgress = ShowFallAndPutToolAway,
                NextStateName = "bounce",
            })
            .AddState(new("bounce", BounceSeconds)
            {
                OnEntered = StartBounce,
                ShowAtProgress = progress => ShowBounce(padlock, lockHeightAboveFloor, progress),
                NextStateName = "lies",
            })
            .AddState(new("lies", LieSeconds) { NextStateName = "gone" })
            .AddState(new("gone") { OnEntered = () => padlock.Object.SetActive(false) })
            .AddTransition("shut", "arrive", static animator => animator.GetBool("enable"))
            .AddTransition(from: null, "shut", static animator => !animator.GetBool("enable"));

        void HangUpPadlock()
        {
            sparkParticles?.Stop();
            toolView.Object.SetActive(false);
            padlock.HighlightStrength = 0;
            padlock.Object.SetActive(true);
            TurnShackle(padlock, degrees: 0, isCut: false);
            PlacePadlock(padlock, Vector3.Zero, leanDegrees: 0, turnDegrees: 0);
        }

        void ShowTool()
        {
            toolView.Object.SetActive(true);
            audio.DispatchToolAudio();
        }

        void ShowArrival(float progress)
        {
            ShowWork(progress: 0);
            toolView.Object.LocalPosition += wayOffScreen * (1 - Ease.QuadOut.GetProgress(progress));
        }

        void ShowWork(float progress)
        {
            toolView.Object.LocalEulerAngles = usualToolAngles;
            toolView.Object.LocalScale = Vector3.One;
            tool.ShowWork(toolView, padlock, progress);
        }

        void ShowFallAndPutToolAway(float progress)
        {
            ShowFall(padlock, lockHeightAboveFloor, isCut: tool != key, progress);
            ShowWork(progress: 1);
            toolView.Object.LocalPosition += wayOffScreen * Ease.QuadIn.GetProgress(progress);

            // a key that points away from the camera would be hidden behind its hand
            var angles = toolView.Object.LocalEulerAngles;
            toolView.Object.LocalEulerAngles = angles with { Y = float.Lerp(angles.Y, usualToolAngles.Y, Ease.QuadOut.GetProgress(progress)) };
            if (tool == key)
                KeepArmDirection(toolView);
        }

        void StartBounce()
        {
            // the tool has left the screen, but would hang in the air beside the next storage unit
            toolView.Object.SetActive(false);
            PlayBounceSound();
        }

        // ends the work of the tool, such as a key or a chainsaw, and opens the lock and the door
        void OpenPadlock()
        {
            sparkParticles?.Stop();
            audio.DispatchLockAudio();
            doorOpener.OpenDoor();
        }
    }

    static PadlockAudio AddAudio(SceneObject parent, PadlockTool tool) => parent.Add<PadlockAudio>(audio =>
    {
        audio.toolAudio.audioClip = tool.Sound;
        audio.lockAudio.audioClip = tool == key ? AudioList.PADLOCK_OPEN : AudioList.PADLOCK_CUT;
    });

    /// <summary>Shows the lock at one moment of its fall. The shackle turns aside, and the lock moves forwards, leans back and falls ever faster.</summary>
    static void ShowFall(ModelView padlock, float lockHeightAboveFloor, bool isCut, float progress)
    {
        // the open shackle lies in the same plane as the lock, so that both can lie flat on the floor
        const float openShackleDegrees = 180, shackleOpenAt = 0.4f;
        TurnShackle(padlock, openShackleDegrees * Maths.InverseLerp(0, shackleOpenAt, progress), isCut);

        // the lock falls in front of the door
        const float startZ = 0.12f;
        var landingHeight = GetHeightOnFloor(LandingLeanDegrees, lockHeightAboveFloor);
        var height = landingHeight * Ease.QuadIn.GetProgress(progress);
        var z = float.Lerp(startZ, LandingZ, progress);
        PlacePadlock(padlock, new(0, height, z), leanDegrees: LandingLeanDegrees * progress, turnDegrees: 0);
    }

    /// <param name="isCut">True if a tool has cut the shackle. Its end then stays in the lock.</param>
    static void TurnShackle(ModelView padlock, float degrees, bool isCut)
    {
        padlock.FindPart("shackle")!.LocalEulerAngles = new(0, degrees, 0);
        if (!isCut)
            padlock.FindPart("shackle_end")!.LocalEulerAngles = new(0, degrees, 0);
    }

    /// <summary>
    /// Lets the lock jump up once, fall on its back and rebound a little, until it lies flat on the floor with its front upwards. It stays in the middle, because
    /// the two halves of the opening door move away from there.
    /// </summary>
    static void ShowBounce(ModelView padlock, float lockHeightAboveFloor, float progress)
    {
        // the jump ends first. The lock falls on its back during the jump and a little longer, and rebounds during the rest of the time
        const float jumpEnd = 0.5f, fallEnd = 0.7f;
        var jumpProgress = Maths.InverseLerp(0, jumpEnd, progress);
        var fallProgress = Maths.InverseLerp(0, fallEnd, progress);
        var reboundProgress = Maths.InverseLerp(fallEnd, 1, progress);

        const float maxJumpHeight = 0.28f, maxReboundDegrees = 9;
        var jumpHeight = maxJumpHeight * MathF.Sin(jumpProgress * MathF.PI);
        var reboundDegrees = maxReboundDegrees * MathF.Sin(reboundProgress * MathF.PI);
        var leanDegrees = float.Lerp(LandingLeanDegrees, FlatDegrees, Ease.QuadIn.GetProgress(fallProgress)) - reboundDegrees;

        // the lock slides forwards and turns all the time, but more and more slowly
        var slideProgress = Ease.QuadOut.GetProgress(progress);
        var height = GetHeightOnFloor(leanDegrees, lockHeightAboveFloor) + jumpHeight;
        var z = float.Lerp(LandingZ, RestingZ, slideProgress);
        PlacePadlock(padlock, new(0, height, z), leanDegrees, turnDegrees: RestingTurnDegrees * slideProgress);
    }

    /// <summary>Returns the height of a lock whose back touches the floor. It is negative, because it is measured from the place where the lock hung.</summary>
    static float GetHeightOnFloor(float leanDegrees, float lockHeightAboveFloor)
    {
        // the position of the lock is the middle of its lower side, which the thickness of a leaning lock keeps above the floor
        var heightAboveFloor = HalfThickness * MathF.Sin(float.DegreesToRadians(leanDegrees));
        return heightAboveFloor - lockHeightAboveFloor;
    }

    /// <param name="position">The position of the lock, relative to the place where it hung.</param>
    /// <param name="leanDegrees">How far the lock leans back. 0 if it hangs upright.</param>
    /// <param name="turnDegrees">How far the lock has turned about the vertical axis.</param>
    static void PlacePadlock(ModelView padlock, Vector3 position, float leanDegrees, float turnDegrees)
    {
        padlock.Object.LocalPosition = position;
        padlock.Object.LocalEulerAngles = new(-leanDegrees, turnDegrees, 0);
    }

    static void PlayBounceSound() => HelperCore.TriggerAudio(AudioList.PADLOCK_BOUNCING);

    static ParticleEffect AddSparks(SceneObject parent)
    {
        var sparksObject = new SceneObject("sparks", parent) { LocalPosition = new(0, 0.3f, 0.1f) };
        return sparksObject.Add<ParticleEffect>(static particles =>
        {
            particles.Style = sparks;
            particles.PlaysOnEnable = false;
        });
    }

    // --- the work of each tool

    /// <summary>Moves the key from the right into the lock, and then turns it.</summary>
    static void TurnKey(ModelView key, ModelView padlock, float progress)
    {
        const float pushEnd = 0.417f, turnStart = 0.5f, turnEnd = 0.885f;
        var pushProgress = Ease.QuadOut.GetProgress(Maths.InverseLerp(0, pushEnd, progress));
        var turnProgress = Ease.BackOut.GetProgress(Maths.InverseLerp(turnStart, turnEnd, progress));

        var positionInLock = new Vector3(0, 0.16f, 0.06f);
        var wayOutOfLock = new Vector3(0.3f, 0, 0.5f);
        var remainingPush = 1 - pushProgress;
        key.Object.LocalPosition = positionInLock + wayOutOfLock * remainingPush;
        key.Object.LocalEulerAngles = new(0, usualToolAngles.Y * remainingPush, -90 * turnProgress);

        KeepArmDirection(key);
    }

    /// <summary>Lets the arm always lead out of the picture. It doesn't turn with the key and the hand.</summary>
    static void KeepArmDirection(ModelView key) =>
        key.FindPart("arm")!.Rotation = key.Object.Parent!.Rotation * Maths.AnglesToRotation(usualToolAngles);

    /// <summary>Moves the pliers to the shackle, and then presses them together twice, the second time with more force.</summary>
    static void CutWithPliers(ModelView pliers, ModelView padlock, float progress)
    {
        const float approachEnd = 0.3f, firstPressEnd = 0.65f;
        var approachProgress = Ease.QuadOut.GetProgress(Maths.InverseLerp(0, approachEnd, progress));
        var firstPress = MathF.Sin(Maths.InverseLerp(approachEnd, firstPressEnd, progress) * MathF.PI);
        var secondPress = Ease.QuadIn.GetProgress(Maths.InverseLerp(firstPressEnd, 1, progress));
        var pressFraction = 0.7f * firstPress + secondPress;
        pliers.Object.LocalPosition = new(-0.12f, 0.46f, 0.6f - 0.54f * approachProgress);
        pliers.Object.LocalEulerAngles = usualToolAngles + new Vector3(9 * pressFraction, 0, 0);

        // the hands come together with the handles, but keep their own width
        var width = 1.7f - 1.1f * pressFraction;
        pliers.Object.LocalScale = new(width, 1, 1);
        pliers.FindPart("left_hand")!.LocalScale = pliers.FindPart("right_hand")!.LocalScale = new(1 / width, 1, 1);
    }

    /// <summary>Moves the grinder down through the shackle, while its disc turns.</summary>
    static void Grind(ModelView grinder, ModelView padlock, float progress)
    {
        grinder.Object.LocalPosition = new(0.02f, 0.62f - 0.26f * progress, 0.05f + 0.3f * GetRemainingApproach(progress));
        grinder.FindPart("disc")!.LocalEulerAngles = new(0, progress * 2900, 0);
    }

    /// <summary>Moves the trembling chainsaw down through the shackle, while its chain runs.</summary>
    static void Saw(ModelView chainsaw, ModelView padlock, float progress)
    {
        var height = 0.62f - 0.24f * progress + 0.012f * MathF.Sin(progress * 240);
        chainsaw.Object.LocalPosition = new(0.015f * MathF.Sin(progress * 190), height, 0.3f * GetRemainingApproach(progress));
        chainsaw.FindPart("chain")!.LocalPosition = new(0, 0, 0.4f + progress * 9 % 0.1f);
    }

    /// <summary>Moves the torch to and fro in front of the lock, which glows more and more.</summary>
    static void Melt(ModelView torch, ModelView padlock, float progress)
    {
        torch.Object.LocalPosition = new(0.1f * MathF.Sin(progress * 9), 0.3f, 0.12f + 0.4f * GetRemainingApproach(progress));
        padlock.HighlightStrength = 0.55f * progress;
    }

    /// <summary>Returns how far a tool still is from the lock: 1 at the start of its work, and 0 after the first fifth.</summary>
    static float GetRemainingApproach(float progress) => Ease.QuadIn.GetProgress(MathF.Max(0, 1 - progress * 5));

    /// <param name="Sound">The sound of the tool at work.</param>
    /// <param name="ShowWork">Shows the tool at one moment of its work.</param>
    sealed record PadlockTool(string ModelName, AudioList Sound, bool MakesSparks, PadlockToolAnimation ShowWork);
}
