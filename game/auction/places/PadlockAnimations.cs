using Vantor.Scout;

namespace Vantor;

/// <summary>The five ways to open a padlock. Each brings its tool, which works on the lock for a second before the lock falls.</summary>
public static class PadlockAnimations
{
    public const int Count = 5;

    const float WorkSeconds = 1, FallSeconds = 0.3f, BounceSeconds = 0.45f;

    /// <summary>Half the width of the lock's body, on which it lies after its fall.</summary>
    const float HalfWidth = 0.21f;

    /// <summary>Moves the tool and its parts to a moment of their work, from 0 to 1. The tool stands in front of the lock.</summary>
    delegate void ToolAnimation(ModelView tool, ModelView padlock, float share);

    static readonly (string Tool, AudioList Sound, bool Sparks, ToolAnimation Work)[] openings =
    [
        ("opener_key", AudioList.PADLOCK_OPEN, false, static (tool, _, share) =>
        {
            tool.Object.LocalPosition = new(0, -0.02f, 0.5f - 0.44f * Ease.QuadOut.At(MathF.Min(1, share * 2.4f)));
            tool.Object.LocalAngles = new(0, 0, -90 * Ease.BackOut.At(Math.Clamp(share * 2.6f - 1.3f, 0, 1)));
        }),
        ("opener_padlock_pliers", AudioList.PADLOCK_PLIERS, false, static (tool, _, share) =>
        {
            tool.Object.LocalPosition = new(0, 0.24f, 0.5f - 0.44f * Ease.QuadOut.At(MathF.Min(1, share * 2)));
            tool.Object.LocalScale = new(1.5f - 0.8f * Ease.QuadIn.At(Math.Clamp(share * 2.4f - 1.3f, 0, 1)), 1, 1);
        }),
        ("opener_grinder", AudioList.PADLOCK_GRINDER, true, static (tool, _, share) =>
        {
            tool.Object.LocalPosition = new(0.02f, 0.62f - 0.26f * share, 0.05f + 0.3f * Ease.QuadIn.At(MathF.Max(0, 1 - share * 5)));
            tool.GetPart("disc")!.LocalAngles = new(0, share * 2900, 0);
        }),
        ("opener_chainsaw", AudioList.PADLOCK_CHAINSAW, true, static (tool, _, share) =>
        {
            tool.Object.LocalPosition = new(0.015f * MathF.Sin(share * 190),
                0.62f - 0.24f * share + 0.012f * MathF.Sin(share * 240), 0.3f * Ease.QuadIn.At(MathF.Max(0, 1 - share * 5)));
            tool.GetPart("chain")!.LocalPosition = new(0, 0, 0.4f + share * 9 % 0.1f);
        }),
        ("opener_torch", AudioList.PADLOCK_TORCH, true, static (tool, padlock, share) =>
        {
            tool.Object.LocalPosition = new(0.1f * MathF.Sin(share * 9), 0.3f, 0.12f + 0.4f * Ease.QuadIn.At(MathF.Max(0, 1 - share * 5)));
            padlock.Highlight = 0.55f * share;
        }),
    ];

    static readonly ParticleStyle sparks = ParticleStyle.Sparkles with
    {
        Burst = 0,
        Rate = 46,
        MaxCount = 30,
        Lifetime = 0.45f,
        Area = new(0.06f),
        Speed = new(0.4f, 1.2f, 1.4f),
        Spread = new(1.2f, 0.9f, 0.8f),
        Gravity = 6,
        Size = new(0.16f, 0.12f, 0),
    };

    /// <summary>Creates the five animations at the position of a lock, each in an object of its own. The door shows one of them.</summary>
    /// <param name="height">The height of the lock above the floor, in metres.</param>
    public static List<Animator> Build(SceneObject place, float height, AuctionLockAnimation opening) =>
        [.. openings.Select(way => Build(new SceneObject(way.Tool, place), way, height, opening))];

    static Animator Build(SceneObject home, (string Tool, AudioList Sound, bool Sparks, ToolAnimation Work) way, float height, AuctionLockAnimation opening)
    {
        var padlock = new SceneObject("padlock", home).Add<ModelView>(static view => view.ModelName = "unit_lock");
        ScoutAuctionTag.AddTo(padlock.Object);
        var tool = new SceneObject("tool", home).Add<ModelView>(view => view.ModelName = way.Tool);
        var flying = way.Sparks ? new SceneObject("sparks", home) { LocalPosition = new(0, 0.3f, 0.1f) }.Add<ParticleEffect>(static particles =>
        {
            particles.Style = sparks;
            particles.PlaysOnEnable = false;
        }) : null;
        var audio = home.Add<PadlockAudio>(audio =>
        {
            audio.toolAudio.audioClip = way.Sound;
            audio.lockAudio.audioClip = way.Tool == "opener_key" ? AudioList.PADLOCK_OPEN : AudioList.PADLOCK_CUT;
        });
        // the position in which the lock comes to rest: on the floor, a little to the side
        var (rest, aside) = (HalfWidth - height, 0.34f);
        return home.Add<Animator>()
            .AddState(new("shut") { Entered = Hang })
            .AddState(new("work", WorkSeconds)
            {
                Entered = () =>
                {
                    tool.Object.SetActive(true);
                    flying?.Play();
                    audio.DispatchToolAudio();
                },
                ShowAt = share => way.Work(tool, padlock, share),
                Next = "fall",
            })
            .AddState(new("fall", FallSeconds)
            {
                Entered = () =>
                {
                    flying?.Stop();
                    tool.Object.SetActive(false);
                    padlock.GetPart("shackle")!.LocalAngles = new(0, -150, 0);
                    audio.DispatchLockAudio();
                    opening.OpenDoor();
                },
                ShowAt = share => Put(aside * 0.6f * share, float.Lerp(0, rest, share * share), 0.12f + 0.3f * share, 200 * share),
                Next = "bounce",
            })
            .AddState(new("bounce", BounceSeconds)
            {
                Entered = static () => HelperCore.TriggerAudio(AudioList.PADLOCK_BOUNCING),
                ShowAt = share => Put(aside * (0.6f + 0.4f * share), rest + 0.5f * MathF.Abs(MathF.Sin(share * 2 * MathF.PI)) * (1 - share) * (1 - share),
                    0.42f + 0.3f * share, 200 + 250 * Ease.QuadOut.At(share)),
                Next = "lies",
            })
            .AddState(new("lies"))
            .AddTransition("shut", "work", static animator => animator.GetBool("enable"))
            .AddTransition(null, "shut", static animator => !animator.GetBool("enable"));

        void Hang()
        {
            flying?.Stop();
            tool.Object.SetActive(false);
            padlock.Highlight = 0;
            padlock.GetPart("shackle")!.LocalRotation = Quaternion.Identity;
            Put(0, 0, 0, 0);
        }

        void Put(float x, float y, float z, float turn)
        {
            padlock.Object.LocalPosition = new(x, y, z);
            padlock.Object.LocalAngles = new(0, turn * 0.05f, turn);
        }
    }
}
