namespace Vantor.UI.Kit;

/// <summary>Creates short visual effects: rising texts, flying icons, turning models.</summary>
public static class EffectFactory
{
    const int MaxBurstIcons = 12;

    // the wide outlines make the texts readable in front of things of any colour
    static readonly TextStyle
        floatingTextStyle = Theme.CreateTextOnColour(26, Theme.DarkBrown) with { OutlineWidth = 5, Wraps = false },
        amountStyle = floatingTextStyle with { FontSize = 30 },
        confirmationStyle = Theme.CreateTextOnColour(30, Theme.GreenEdge) with { OutlineWidth = 5, Wraps = false };

    /// <summary>Template of a short text that rises and disappears. It stays long enough to be read.</summary>
    public static readonly PooledTemplate<TextualFeedbackFX> FloatingTextTemplate = new("words", static parent => parent.AddFloatingText(minSeconds: 1.2f));

    /// <summary>Template of an amount such as "+40". It disappears sooner than other texts and rises less, because it often starts on a button or card, and must
    /// not cover what is above.</summary>
    public static readonly PooledTemplate<TextualFeedbackFX> FloatingAmountTemplate = new("amount", static parent =>
    {
        var amount = parent.AddFloatingText(minSeconds: 0.6f, amountStyle);
        amount.isTyped = false;
        amount.verticalMovement = 30;
        return amount;
    });

    /// <summary>Template of a short confirmation, which has white letters with a green outline.</summary>
    public static readonly PooledTemplate<TextualFeedbackFX> FloatingConfirmationTemplate =
        new("confirmation", static parent => parent.AddFloatingText(minSeconds: 0.9f, confirmationStyle));

    static TextualFeedbackFX AddFloatingText(this SceneObject parent, float minSeconds) =>
        parent.AddFloatingText(minSeconds, floatingTextStyle);

    /// <summary>Creates a text that rises and fades, while its letters appear quickly one after another.</summary>
    /// <param name="minSeconds">How long the text rises. A long text rises longer.</param>
    static TextualFeedbackFX AddFloatingText(this SceneObject parent, float minSeconds, TextStyle style)
    {
        var text = parent.AddEmptyText(style);
        text.PinAt(Anchor.Centre, size: new(360, 40));
        text.Object.Add<CachedUiLayer>();

        return text.Object.Add<TextualFeedbackFX>(effect =>
        {
            effect.text = text;
            effect.typewriter = text.Object.Add<TypewriterTextUI>(typewriter =>
            {
                typewriter.targetText = text;
                typewriter.revealSpeed = 0.012f;
            });
            effect.feedbackDuration = minSeconds;
        });
    }

    /// <summary>Shrinks the object for a moment, to show that it was tapped. For taps that have no other visible effect.</summary>
    public static void PlayTapFeedback(this SceneObject target)
    {
        target.LocalScale = new(0.95f);
        target.TweenScale(Vector3.One, 0.25f, Ease.BackOut);
    }

    /// <summary>Creates an effect with up to twelve icons. They burst outwards and then fly to a counter, for example when the player earns coins.</summary>
    /// <param name="size">Width and height of an icon.</param>
    public static ParticlesBurstAndFollow AddIconBurst(this SceneObject parent, float size = 34)
    {
        var burst = parent.AddChild("burst").PinAt(Anchor.Centre, size: new(size));
        return burst.Add<ParticlesBurstAndFollow>(effect =>
        {
            // the icons stay close together and leave soon, because they cover what is below them
            effect.minSpreadRadius = 20;
            effect.maxSpreadRadius = 60;
            effect.burstTime = 0.16f;
            effect.flyTime = 0.6f;
            effect.flyEase = Ease.HalfIn;
            effect.maxRandomVariance = 0.06f;
            effect.icons = new Image[MaxBurstIcons];
            for (var index = 0; index < MaxBurstIcons; index++)
                effect.icons[index] = AddHiddenIcon();
        });

        Image AddHiddenIcon()
        {
            var icon = burst.AddEmptyPicture(size);
            icon.Object.Add<CachedUiLayer>();
            icon.Object.SetActive(false);
            return icon;
        }
    }

    /// <summary>Throws sparks from a point to all sides, in two circles. They sink a little, and become smaller until they are gone.</summary>
    /// <param name="position">The point on the screen, in pixels.</param>
    /// <param name="distance">The radius of the outer circle, in units.</param>
    public static void ThrowSparks(this SceneObject parent, Vector3 position, Colour colour, float distance)
    {
        const int sparkCount = 22;
        const float innerCircleScale = 0.55f, seconds = 0.9f;
        var sparkSize = distance * 0.32f;
        for (var index = 0; index < sparkCount; index++)
        {
            var spark = parent.AddIcon("glow", sparkSize);
            spark.Tint = colour;
            spark.PinAt(Anchor.Centre, size: new(sparkSize));
            spark.Object.Position = position;

            var isInOuterCircle = index % 2 == 0;
            var sparkDistance = isInOuterCircle ? distance : distance * innerCircleScale;
            var (sine, cosine) = MathF.SinCos(index * MathF.Tau / sparkCount);
            var sinkDistance = distance * 0.16f;
            var end = spark.Object.LocalPosition + new Vector3(cosine * sparkDistance, sine * sparkDistance - sinkDistance, 0);
            spark.Object.TweenLocalPosition(end, seconds, Ease.QuadOut);
            spark.Object.TweenScale(Vector3.Zero, seconds, Ease.QuadIn).OnEnd = spark.Object.Destroy;
        }
    }

    /// <summary>Shows a 3D model that swings from side to side. It doesn't rotate fully, because many models have no back.</summary>
    /// <param name="size">Width and height of the picture in which the model is drawn.</param>
    public static Ui3DModelView AddSwingingModel(this SceneObject parent, string modelName, float size, float swingDegreesPerSecond = 30)
    {
        var view = parent.AddChild("model").SetFixedSize(size, size);
        view.Add<TextureImage>(image => image.CatchesTouches = false);
        return view.Add<Ui3DModelView>(modelView =>
        {
            modelView.ModelName = modelName;
            modelView.TurnDegreesPerSecond = swingDegreesPerSecond;
            modelView.SwingDegrees = 35;
        });
    }
}
