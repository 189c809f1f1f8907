using Vantor.Scout;

namespace Vantor;

/// <summary>Five animations that open a padlock. In each, another tool works on the lock for a second, and then the lock falls off.</summary>
public static class PadlockAnimations
{
    public const int AnimationCount = 5;

    const float WorkSeconds = 1, FallSeconds = 0.3f, BounceSeconds = 0.45f;

    /// <summary>Half the width of the lock's body in metres. After its fall, the lock lies on its side at this height.</summary>
    const float LockHalfWidth = 0.21f;

    /// <summary>Shows a tool at one moment of its work on the lock. The progress goes from 0 to 1.</summary>
    delegate void PadlockToolAnimation(ModelView tool, ModelView padlock, float progress);

    static readonly (string Tool, AudioList Sound, bool Sparks, PadlockToolAnimation Work)[] openingMethods =
    [
        ("opener_key", AudioList.PADLOCK_OPEN, false, static (tool, _, progress) =>
        {
            tool.Object.LocalPosition = new(0, -0.02f, 0.5f - 0.44f * Ease.QuadOut.GetProgress(MathF.Min(1, progress * 2.4f)));
            tool.Object.LocalEulerAngles = new(0, 0, -90 * Ease.BackOut.GetProgress(Math.Clamp(progress * 2.6f - 1.3f, 0, 1)));
        }),
        ("opener_padlock_pliers", AudioList.PADLOCK_PLIERS, false, static (tool, _, progress) =>
        {
            tool.Object.LocalPosition = new(0, 0.24f, 0.5f - 0.44f * Ease.QuadOut.GetProgress(MathF.Min(1, progress * 2)));
            tool.Object.LocalScale = new(1.5f - 0.8f * Ease.QuadIn.GetProgress(Math.Clamp(progress * 2.4f - 1.3f, 0, 1)), 1, 1);
        }),
        ("opener_grinder", AudioList.PADLOCK_GRINDER, true, static (tool, _, progress) =>
        {
            tool.Object.LocalPosition = new(0.02f, 0.62f - 0.26f * progress, 0.05f + 0.3f * Ease.QuadIn.GetProgress(MathF.Max(0, 1 - progress * 5)));
            tool.FindPart("disc")!.LocalEulerAngles = new(0, progress * 2900, 0);
        }),
        ("opener_chainsaw", AudioList.PADLOCK_CHAINSAW, true, static (tool, _, progress) =>
        {
            tool.Object.LocalPosition = new(0.015f * MathF.Sin(progress * 190),
                0.62f - 0.24f * progress + 0.012f * MathF.Sin(progress * 240), 0.3f * Ease.QuadIn.GetProgress(MathF.Max(0, 1 - progress * 5)));
            tool.FindPart("chain")!.LocalPosition = new(0, 0, 0.4f + progress * 9 % 0.1f);
        }),
        ("opener_torch", AudioList.PADLOCK_TORCH, true, static (tool, padlock, progress) =>
        {
            tool.Object.LocalPosition = new(0.1f * MathF.Sin(progress * 9), 0.3f, 0.12f + 0.4f * Ease.QuadIn.GetProgress(MathF.Max(0, 1 - progress * 5)));
            padlock.HighlightStrength = 0.55f * progress;
        }),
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
    public static List<Animator> BuildAnimators(SceneObject parent, float lockHeightAboveFloor, AuctionLockAnimation lockAnimation) =>
        [.. openingMethods.Select(method => BuildAnimators(new SceneObject(method.Tool, parent), method, lockHeightAboveFloor, lockAnimation))];

    static Animator BuildAnimators(SceneObject parent, (string Tool, AudioList Sound, bool Sparks, PadlockToolAnimation Work) method,
        float lockHeightAboveFloor, AuctionLockAnimation lockAnimation)
    {
        var padlock = new SceneObject("padlock", parent).Add<ModelView>(static view => view.ModelName = "unit_lock");
        ScoutAuctionTag.AddToPadlock(padlock.Object);
        var tool = new SceneObject("tool", parent).Add<ModelView>(view => view.ModelName = method.Tool);
        var sparkParticles = method.Sparks ? new SceneObject("sparks", parent) { LocalPosition = new(0, 0.3f, 0.1f) }.Add<ParticleEffect>(static particles =>
        {
            particles.Style = sparks;
            particles.PlaysOnEnable = false;
        }) : null;
        var audio = parent.Add<PadlockAudio>(audio =>
        {
            audio.toolAudio.audioClip = method.Sound;
            audio.lockAudio.audioClip = method.Tool == "opener_key" ? AudioList.PADLOCK_OPEN : AudioList.PADLOCK_CUT;
        });

        // the position where the lock lies after its fall: on the floor, a little to the side
        var lyingHeight = LockHalfWidth - lockHeightAboveFloor;
        var lyingOffset = 0.34f;
        return parent.Add<Animator>()
            .AddState(new("shut") { OnEntered = Hang })
            .AddState(new("work", WorkSeconds)
            {
                OnEntered = () =>
                {
                    tool.Object.SetActive(true);
                    sparkParticles?.Play();
                    audio.DispatchToolAudio();
                },
                ShowAtProgress = progress => method.Work(tool, padlock, progress),
                NextStateName = "fall",
            })
            .AddState(new("fall", FallSeconds)
            {
                OnEntered = () =>
                {
                    sparkParticles?.Stop();
                    tool.Object.SetActive(false);
                    padlock.FindPart("shackle")!.LocalEulerAngles = new(0, -150, 0);
                    audio.DispatchLockAudio();
                    lockAnimation.OpenDoor();
                },
                ShowAtProgress = progress => Put(lyingOffset * 0.6f * progress, float.Lerp(0, lyingHeight, progress * progress),
                    0.12f + 0.3f * progress, 200 * progress),
                NextStateName = "bounce",
            })
            .AddState(new("bounce", BounceSeconds)
            {
                OnEntered = static () => HelperCore.TriggerAudio(AudioList.PADLOCK_BOUNCING),
                ShowAtProgress = progress => Put(lyingOffset * (0.6f + 0.4f * progress),
                    lyingHeight + 0.5f * MathF.Abs(MathF.Sin(progress * 2 * MathF.PI)) * (1 - progress) * (1 - progress),
                    0.42f + 0.3f * progress, 200 + 250 * Ease.QuadOut.GetProgress(progress)),
                NextStateName = "lies",
            })
            .AddState(new("lies"))
            .AddTransition("shut", "work", static animator => animator.GetBool("enable"))
            .AddTransition(null, "shut", static animator => !animator.GetBool("enable"));

        void Hang()
        {
            sparkParticles?.Stop();
            tool.Object.SetActive(false);
            padlock.HighlightStrength = 0;
            padlock.FindPart("shackle")!.LocalRotation = Quaternion.Identity;
            Put(0, 0, 0, 0);
        }

        void Put(float x, float y, float z, float turn)
        {
            padlock.Object.LocalPosition = new(x, y, z);
            padlock.Object.LocalEulerAngles = new(0, turn * 0.05f, turn);
        }
    }
}
