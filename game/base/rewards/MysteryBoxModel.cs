namespace Vantor.UI;

/// <summary>A mystery box that shakes, jumps and opens within two seconds. Each type of box opens in its own way.</summary>
public sealed class MysteryBoxModel : Component
{
    const float Seconds = 2, Jump = 0.32f, Landing = 0.5f, Opens = 0.54f, IsOpen = 0.76f;
    const int Sparks = 14;

    /// <summary>How much larger than the box its picture is.</summary>
    const float PictureScale = 1.55f;

    /// <summary>Moves the lid and lock of each type of box. The number goes from 0 for closed to 1 for open.</summary>
    static readonly Dictionary<string, Action<MysteryBoxModel, float>> openings = new()
    {
        ["mysterybox-1"] = static (box, share) =>
        {
            box.Drop("lock", share);
            box.Turn("lid", new(-72 * Ease.BackOut.At(share), 0, 0));
        },
        ["mysterybox-2"] = static (box, share) =>
        {
            var way = Ease.QuadOut.At(share);
            box.Move("lid", new(0.5f * way, 1.1f * way - 0.3f * way * way, 0));
            box.Turn("lid", new(-30 * way, 540 * way, -34 * way));
            box.Shrink("lid", 1 - MathF.Max(0, share - 0.72f) / 0.28f);
        },
        ["mysterybox-3"] = static (box, share) =>
        {
            var (turn, wings) = (Ease.QuadOut.At(MathF.Min(1, share * 2)), Ease.BackOut.At(Math.Clamp(share * 1.8f - 0.6f, 0, 1)));
            box.Turn("lock", new(0, 360 * turn, 0));
            box.Move("lock", new(0, 0.5f * turn, 0));
            box.Shrink("lock", 1 - MathF.Max(0, share - 0.5f) * 2);
            box.Turn("lid", new(0, 0, 112 * wings));
            box.Turn("lid2", new(0, 0, -112 * wings));
        },
    };

    readonly Dictionary<string, Vector3> restPositions = [];
    UiModelView live = null!;
    Image light = null!;
    Image[] sparks = [];

    /// <summary>Creates a box that opens when its animator receives the trigger "open".</summary>
    public static Animator Build(SceneObject parent, string model, Colour light, float size)
    {
        var home = parent.Child(model).PinAt(new(0.5f), new(size));
        home.Add<TextureLayer>();
        var glow = home.Icon("glow", size * 1.6f);
        glow.Object.PinAt(new(0.5f), new(size * 1.6f));
        glow.Tint = light;
        // the picture is larger than the box, because the lid flies far beyond it
        var view = home.TurningModel(model, size * PictureScale, turnSpeed: 0);
        view.Object.PinAt(new(0.5f), new(size * PictureScale));
        view.Size = 768;
        view.Margin = 0.8f;
        Image[] sparks = [.. Enumerable.Range(0, Sparks).Select(_ =>
        {
            var spark = home.Icon("glow", size * 0.12f);
            spark.Object.PinAt(new(0.5f), new(size * 0.12f));
            spark.Tint = light;
            return spark;
        })];
        var box = home.Add<MysteryBoxModel>(one =>
        {
            one.live = view;
            one.light = glow;
            one.sparks = sparks;
        });
        return home.Add<Animator>()
            .AddState(new("closed", 1) { Entered = () => box.Show(0) })
            .AddState(new("opening", Seconds) { ShowAt = box.Show })
            .AddTransition(null, "opening", static animator => animator.HasTrigger("open"));
    }

    /// <summary>Closes the box for its next use.</summary>
    protected override void OnDisabled() => Object.Get<Animator>()?.Reset();

    void Show(float share)
    {
        if (live.View is null || live.View.IsDestroyed)
            return;
        // the box shakes more and more, jumps, and is squashed a little when it lands
        var tremble = MathF.Min(1, share / Jump) * (share < Jump ? 1 : 0);
        var leap = share is > Jump and < Landing ? MathF.Sin((share - Jump) / (Landing - Jump) * MathF.PI) : 0;
        var squash = share is > Landing and < IsOpen ? MathF.Sin((share - Landing) / (IsOpen - Landing) * MathF.PI) * 0.1f : 0;
        var body = live.View.Object;
        body.LocalAngles = new(0, MathF.Sin(share * 61) * 3 * tremble, MathF.Sin(share * 94) * 5 * tremble);
        body.LocalPosition = new(0, leap * 0.3f, 0);
        body.LocalScale = new(1 + squash, 1 - squash, 1 + squash);
        var opening = Math.Clamp((share - Opens) / (IsOpen - Opens), 0, 1);
        openings.GetValueOrDefault(live.ModelName)?.Invoke(this, opening);
        light.Tint = light.Tint with { A = 0.25f + 0.75f * opening };
        light.Object.LocalScale = new(0.7f + 0.5f * Ease.BackOut.At(opening));
        ShowSparks(Math.Clamp((share - Opens) / (1 - Opens), 0, 1));
    }

    void ShowSparks(float share)
    {
        var size = Rect.Size.X;
        for (var index = 0; index < sparks.Length; index++)
        {
            var angle = MathF.PI * (0.08f + 0.84f * index / (sparks.Length - 1));
            var reach = size * (0.42f + 0.16f * MathF.Sin(index * 5.1f)) * Ease.QuadOut.At(share);
            sparks[index].Rect.AnchoredPosition = new(MathF.Cos(angle) * reach, size * 0.08f + MathF.Sin(angle) * reach - size * 0.22f * share * share);
            sparks[index].Tint = sparks[index].Tint with { A = share is 0 or 1 ? 0 : 1 - share * share };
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

    void Move(string name, Vector3 by) => Part(name)?.LocalPosition = restPositions[name] + by;

    void Shrink(string name, float scale) => Part(name)?.LocalScale = new(MathF.Max(0.001f, scale));

    void Drop(string name, float share)
    {
        Move(name, new(0.1f * share, -0.55f * share * share, 0.34f * share));
        Turn(name, new(80 * share, 0, -40 * share));
    }
}
