namespace Vantor.UI;

/// <summary>A mystery box that shakes, jumps and opens within two seconds. Each type of box opens in its own way.</summary>
public sealed class MysteryBoxModel : Component
{
    const float Seconds = 2;

    /// <summary>The moments of the animation, from 0 for its start to 1 for its end.</summary>
    const float Jump = 0.32f, Landing = 0.5f, Opens = 0.54f, IsOpen = 0.76f;
    const int Sparks = 14;

    /// <summary>The size of the picture, as a multiple of the box's size.</summary>
    const float PictureScale = 1.55f;

    /// <summary>Moves the lid and the lock of each type of box. The number is the progress, from 0 for closed to 1 for open.</summary>
    static readonly Dictionary<string, Action<MysteryBoxModel, float>> openings = new()
    {
        ["mysterybox-1"] = static (box, progress) =>
        {
            box.Drop("lock", progress);
            box.Turn("lid", new(-72 * Ease.BackOut.At(progress), 0, 0));
        },
        ["mysterybox-2"] = static (box, progress) =>
        {
            var eased = Ease.QuadOut.At(progress);
            box.Move("lid", new(0.5f * eased, 1.1f * eased - 0.3f * eased * eased, 0));
            box.Turn("lid", new(-30 * eased, 540 * eased, -34 * eased));
            box.Shrink("lid", 1 - MathF.Max(0, progress - 0.72f) / 0.28f);
        },
        ["mysterybox-3"] = static (box, progress) =>
        {
            var (turn, wings) = (Ease.QuadOut.At(MathF.Min(1, progress * 2)), Ease.BackOut.At(Math.Clamp(progress * 1.8f - 0.6f, 0, 1)));
            box.Turn("lock", new(0, 360 * turn, 0));
            box.Move("lock", new(0, 0.5f * turn, 0));
            box.Shrink("lock", 1 - MathF.Max(0, progress - 0.5f) * 2);
            box.Turn("lid", new(0, 0, 112 * wings));
            box.Turn("lid2", new(0, 0, -112 * wings));
        },
    };

    readonly Dictionary<string, Vector3> restPositions = [];
    UiModelView live = null!;
    Image light = null!;
    Image[] sparks = [];

    /// <summary>Creates a box that opens when its animator receives the trigger "open".</summary>
    public static Animator Build(SceneObject parent, string modelName, Colour glowColour, float size)
    {
        var boxObject = parent.Child(modelName).PinAt(new(0.5f), new(size));
        boxObject.Add<TextureLayer>();
        var glow = boxObject.Icon("glow", size * 1.6f);
        glow.Object.PinAt(new(0.5f), new(size * 1.6f));
        glow.Tint = glowColour;
        // the picture is larger than the box, because the lid flies far beyond it
        var view = boxObject.TurningModel(modelName, size * PictureScale, turnSpeed: 0);
        view.Object.PinAt(new(0.5f), new(size * PictureScale));
        view.Size = 768;
        view.Margin = 0.8f;
        Image[] sparks = [.. Enumerable.Range(0, Sparks).Select(_ =>
        {
            var spark = boxObject.Icon("glow", size * 0.12f);
            spark.Object.PinAt(new(0.5f), new(size * 0.12f));
            spark.Tint = glowColour;
            return spark;
        })];
        var box = boxObject.Add<MysteryBoxModel>(component =>
        {
            component.live = view;
            component.light = glow;
            component.sparks = sparks;
        });
        return boxObject.Add<Animator>()
            .AddState(new("closed", 1) { Entered = () => box.Show(0) })
            .AddState(new("opening", Seconds) { ShowAt = box.Show })
            .AddTransition(null, "opening", static animator => animator.HasTrigger("open"));
    }

    /// <summary>Closes the box for its next use.</summary>
    protected override void OnDisabled() => Object.Get<Animator>()?.Reset();

    void Show(float progress)
    {
        if (live.View is null || live.View.IsDestroyed)
            return;
        // the box shakes more and more, jumps, and is squashed a little when it lands
        var tremble = MathF.Min(1, progress / Jump) * (progress < Jump ? 1 : 0);
        var leap = progress is > Jump and < Landing ? MathF.Sin((progress - Jump) / (Landing - Jump) * MathF.PI) : 0;
        var squash = progress is > Landing and < IsOpen ? MathF.Sin((progress - Landing) / (IsOpen - Landing) * MathF.PI) * 0.1f : 0;
        var body = live.View.Object;
        body.LocalAngles = new(0, MathF.Sin(progress * 61) * 3 * tremble, MathF.Sin(progress * 94) * 5 * tremble);
        body.LocalPosition = new(0, leap * 0.3f, 0);
        body.LocalScale = new(1 + squash, 1 - squash, 1 + squash);
        var opening = Math.Clamp((progress - Opens) / (IsOpen - Opens), 0, 1);
        openings.GetValueOrDefault(live.ModelName)?.Invoke(this, opening);
        light.Tint = light.Tint with { A = 0.25f + 0.75f * opening };
        light.Object.LocalScale = new(0.7f + 0.5f * Ease.BackOut.At(opening));
        ShowSparks(Math.Clamp((progress - Opens) / (1 - Opens), 0, 1));
    }

    void ShowSparks(float progress)
    {
        var size = Rect.Size.X;
        for (var index = 0; index < sparks.Length; index++)
        {
            var angle = MathF.PI * (0.08f + 0.84f * index / (sparks.Length - 1));
            var reach = size * (0.42f + 0.16f * MathF.Sin(index * 5.1f)) * Ease.QuadOut.At(progress);
            sparks[index].Rect.AnchoredPosition = new(MathF.Cos(angle) * reach, size * 0.08f + MathF.Sin(angle) * reach - size * 0.22f * progress * progress);
            sparks[index].Tint = sparks[index].Tint with { A = progress is 0 or 1 ? 0 : 1 - progress * progress };
        }
    }

    SceneObject? Part(string name)
    {
        if (live.View.GetPart(name) is not { } part)
            return null;
        restPositions.TryAdd(name, part.LocalPosition);
        return part;
    }

    void Turn(string name, Vector3 angles) => Part(name)?.LocalAngles = angles;

    void Move(string name, Vector3 offset) => Part(name)?.LocalPosition = restPositions[name] + offset;

    void Shrink(string name, float scale) => Part(name)?.LocalScale = new(MathF.Max(0.001f, scale));

    void Drop(string name, float progress)
    {
        Move(name, new(0.1f * progress, -0.55f * progress * progress, 0.34f * progress));
        Turn(name, new(80 * progress, 0, -40 * progress));
    }
}
