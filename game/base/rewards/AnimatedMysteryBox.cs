namespace Vantor.UI;

/// <summary>A mystery box that shakes, jumps and opens within two seconds. Each type of box opens in its own way.</summary>
public sealed class AnimatedMysteryBox : Component
{
    const float AnimationSeconds = 2;

    /// <summary>The moments of the animation, from 0 for its start to 1 for its end.</summary>
    const float JumpStart = 0.32f, JumpEnd = 0.5f, OpeningStart = 0.54f, OpeningEnd = 0.76f;
    const int SparkCount = 14;

    /// <summary>The size of the picture in which the mystery box is drawn, as a multiple of the box's size.</summary>
    const float PictureScale = 1.55f;

    /// <summary>Moves the lid and the lock of each type of mystery box. The number is the progress, from 0 for closed to 1 for open.</summary>
    static readonly Dictionary<string, Action<AnimatedMysteryBox, float>> openingAnimations = new()
    {
        ["mysterybox-1"] = static (box, progress) =>
        {
            box.DropPart("lock", progress);
            box.TurnPart("lid", new(-72 * Ease.BackOut.GetProgress(progress), 0, 0));
        },
        ["mysterybox-2"] = static (box, progress) =>
        {
            var eased = Ease.QuadOut.GetProgress(progress);
            box.MovePart("lid", new(0.5f * eased, 1.1f * eased - 0.3f * eased * eased, 0));
            box.TurnPart("lid", new(-30 * eased, 540 * eased, -34 * eased));
            box.ScalePart("lid", 1 - MathF.Max(0, progress - 0.72f) / 0.28f);
        },
        ["mysterybox-3"] = static (box, progress) =>
        {
            var turn = Ease.QuadOut.GetProgress(MathF.Min(1, progress * 2));
            var wings = Ease.BackOut.GetProgress(Math.Clamp(progress * 1.8f - 0.6f, 0, 1));
            box.TurnPart("lock", new(0, 360 * turn, 0));
            box.MovePart("lock", new(0, 0.5f * turn, 0));
            box.ScalePart("lock", 1 - MathF.Max(0, progress - 0.5f) * 2);
            box.TurnPart("lid", new(0, 0, 112 * wings));
            box.TurnPart("lid2", new(0, 0, -112 * wings));
        },
    };

    readonly Dictionary<string, Vector3> restPositions = [];
    Ui3DModelView modelView = null!;
    Image glow = null!;
    Image[] sparks = [];

    /// <summary>Creates a mystery box that opens when its animator receives the trigger "open".</summary>
    public static Animator Build(SceneObject parent, string modelName, Colour glowColour, float size)
    {
        var boxObject = parent.AddChild(modelName).PinAt(Anchor.Centre, size: new(size));
        boxObject.Add<CachedUiLayer>();
        var glow = boxObject.AddIcon("glow", size * 1.6f);
        glow.PinAt(Anchor.Centre, size: new(size * 1.6f));
        glow.Tint = glowColour;

        // the picture is larger than the mystery box, because the box's lid flies far beyond it
        var view = boxObject.AddSwingingModel(modelName, size * PictureScale, swingDegreesPerSecond: 0);
        view.PinAt(Anchor.Centre, size: new(size * PictureScale));
        view.TextureSize = 768;
        view.Margin = 0.8f;
        Image[] sparks = [.. Enumerable.Range(0, SparkCount).Select(_ =>
        {
            var spark = boxObject.AddIcon("glow", size * 0.12f);
            spark.PinAt(Anchor.Centre, size: new(size * 0.12f));
            spark.Tint = glowColour;
            return spark;
        })];
        var box = boxObject.Add<AnimatedMysteryBox>(component =>
        {
            component.modelView = view;
            component.glow = glow;
            component.sparks = sparks;
        });
        return boxObject.Add<Animator>()
            .AddState(new("closed", 1) { OnEntered = () => box.ShowProgress(0) })
            .AddState(new("opening", AnimationSeconds) { ShowAtProgress = box.ShowProgress })
            .AddTransition(null, "opening", static animator => animator.HasTrigger("open"));
    }

    /// <summary>Closes the mystery box for its next use.</summary>
    protected override void OnDisabled() => Object.Get<Animator>()?.Reset();

    void ShowProgress(float progress)
    {
        if (modelView.ModelView is null || modelView.ModelView.IsDestroyed)
            return;

        // the mystery box shakes more and more, jumps, and is squashed a little when it lands
        var tremble = MathF.Min(1, progress / JumpStart) * (progress < JumpStart ? 1 : 0);
        var leap = progress is > JumpStart and < JumpEnd ? MathF.Sin((progress - JumpStart) / (JumpEnd - JumpStart) * MathF.PI) : 0;
        var squash = progress is > JumpEnd and < OpeningEnd ? MathF.Sin((progress - JumpEnd) / (OpeningEnd - JumpEnd) * MathF.PI) * 0.1f : 0;
        var body = modelView.ModelView.Object;
        body.LocalEulerAngles = new(0, MathF.Sin(progress * 61) * 3 * tremble, MathF.Sin(progress * 94) * 5 * tremble);
        body.LocalPosition = new(0, leap * 0.3f, 0);
        body.LocalScale = new(1 + squash, 1 - squash, 1 + squash);
        var opening = Math.Clamp((progress - OpeningStart) / (OpeningEnd - OpeningStart), 0, 1);
        openingAnimations.GetValueOrDefault(modelView.ModelName)?.Invoke(this, opening);
        glow.Tint = glow.Tint with { A = 0.25f + 0.75f * opening };
        glow.Object.LocalScale = new(0.7f + 0.5f * Ease.BackOut.GetProgress(opening));
        ShowSparks(Math.Clamp((progress - OpeningStart) / (1 - OpeningStart), 0, 1));
    }

    void ShowSparks(float progress)
    {
        var size = Rect.Size.X;
        for (var index = 0; index < sparks.Length; index++)
        {
            var angle = MathF.PI * (0.08f + 0.84f * index / (sparks.Length - 1));
            var reach = size * (0.42f + 0.16f * MathF.Sin(index * 5.1f)) * Ease.QuadOut.GetProgress(progress);
            sparks[index].Rect.AnchoredPosition = new(MathF.Cos(angle) * reach, size * 0.08f + MathF.Sin(angle) * reach - size * 0.22f * progress * progress);
            sparks[index].Tint = sparks[index].Tint with { A = progress is 0 or 1 ? 0 : 1 - progress * progress };
        }
    }

    SceneObject? FindPart(string name)
    {
        if (modelView.ModelView.FindPart(name) is not { } part)
            return null;
        restPositions.TryAdd(name, part.LocalPosition);
        return part;
    }

    void TurnPart(string name, Vector3 angles) => FindPart(name)?.LocalEulerAngles = angles;

    void MovePart(string name, Vector3 offset) => FindPart(name)?.LocalPosition = restPositions[name] + offset;

    void ScalePart(string name, float scale) => FindPart(name)?.LocalScale = new(MathF.Max(0.001f, scale));

    void DropPart(string name, float progress)
    {
        MovePart(name, new(0.1f * progress, -0.55f * progress * progress, 0.34f * progress));
        TurnPart(name, new(80 * progress, 0, -40 * progress));
    }
}
