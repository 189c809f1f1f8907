namespace Vantor.UI;

/// <summary>A mystery box that shakes, jumps and opens within two seconds. Each type of box opens in its own way.</summary>
public sealed class AnimatedMysteryBox : Component
{
    /// <summary>The name of the animator's state in which the box shakes, jumps and then opens. At its end, the box is open.</summary>
    const string OpeningState = "opening";

    const float AnimationSeconds = 2;

    /// <summary>The moments of the animation, from 0 for its start to 1 for its end.</summary>
    const float JumpStart = 0.32f, JumpEnd = 0.5f, OpeningStart = 0.54f, OpeningEnd = 0.76f;
    const int SparkCount = 14;

    /// <summary>The size of the picture in which the mystery box is drawn, as a multiple of the box's size.</summary>
    const float PictureScale = 1.55f;

    /// <summary>Moves the lid and the lock of each type of mystery box. The number is the progress, from 0 for closed to 1 for open.</summary>
    static readonly Dictionary<string, Action<AnimatedMysteryBox, float>> openingAnimations = new()
    {
        ["mysterybox-1"] = static (box, progress) => box.DropLockAndTiltLid(progress),
        ["mysterybox-2"] = static (box, progress) => box.ThrowLidBesideBox(progress),
        ["mysterybox-3"] = static (box, progress) => box.TiltLid(progress),
    };

    readonly Dictionary<string, Vector3> restPositions = [];
    Ui3DModelView modelView = null!;
    Image glow = null!;
    Image[] sparks = [];

    /// <summary>Creates a closed mystery box, and returns its animator. The animator's trigger "open" opens the box.</summary>
    public static Animator Build(SceneObject parent, string modelName, Colour glowColour, float size)
    {
        var boxObject = parent.AddChild(modelName).PinAt(Anchor.Centre, size: new(size));
        boxObject.Add<CachedUiLayer>();

        // the large glow is drawn behind the box, and the small sparks in front of it
        var glow = AddLight(boxObject, glowColour, size: size * 1.6f);
        var view = AddModelView(boxObject, modelName, size);
        var sparks = new Image[SparkCount];
        for (var index = 0; index < SparkCount; index++)
            sparks[index] = AddLight(boxObject, glowColour, size: size * 0.12f);

        var box = boxObject.Add<AnimatedMysteryBox>(component =>
        {
            component.modelView = view;
            component.glow = glow;
            component.sparks = sparks;
        });

        return boxObject.Add<Animator>()
            .AddState(new("closed", Seconds: 1) { OnEntered = () => box.ShowProgress(0) })
            .AddState(new(OpeningState, AnimationSeconds) { ShowAtProgress = box.ShowProgress })
            .AddTransition(from: null, to: OpeningState, static animator => animator.HasTrigger("open"));
    }

    /// <summary>If the box still shakes or jumps, lets it open at once.</summary>
    public static void SkipToOpening(Animator animator)
    {
        if (animator.CurrentStateName == OpeningState && animator.NormalisedTime < OpeningStart)
            animator.Play(OpeningState, OpeningStart);
    }

    /// <summary>Returns how many seconds pass until the box is open. 0 if it is already open, or if its animation isn't playing.</summary>
    public static float GetSecondsUntilOpen(Animator animator)
    {
        if (animator.CurrentStateName != OpeningState)
            return 0;

        return MathF.Max(0, OpeningEnd - animator.NormalisedTime) * AnimationSeconds;
    }

    /// <summary>Adds a round light in the middle of the box.</summary>
    static Image AddLight(SceneObject boxObject, Colour colour, float size)
    {
        var light = boxObject.AddIcon("glow", size);
        light.PinAt(Anchor.Centre, size: new(size));
        light.Tint = colour;
        return light;
    }

    static Ui3DModelView AddModelView(SceneObject boxObject, string modelName, float boxSize)
    {
        // the picture is larger than the box and has a wide margin, because the lid flies far beyond the box
        var pictureSize = boxSize * PictureScale;
        var view = boxObject.AddSwingingModel(modelName, pictureSize, swingDegreesPerSecond: 0);
        view.PinAt(Anchor.Centre, size: new(pictureSize));
        view.TextureSize = 768;
        view.Margin = 0.8f;
        return view;
    }

    /// <summary>Closes the mystery box, which may still be open from its last use, and hides its sparks.</summary>
    protected override void OnEnabled() => Object.Get<Animator>()?.Reset();

    /// <summary>Shows the box at a moment of its animation, from 0 for the start to 1 for the end.</summary>
    void ShowProgress(float progress)
    {
        var model = modelView.ModelView.NullIfDestroyed();
        if (model is null)
            return;

        // shows the loot, which the closed box otherwise doesn't contain
        model.ModelStateName = "act_opening";

        Shake(model.Object, progress);
        JumpAndLand(model.Object, progress);

        var openingProgress = GetPhaseProgress(progress, OpeningStart, OpeningEnd);
        var moveLidAndLock = openingAnimations.GetValueOrDefault(modelView.ModelName);
        moveLidAndLock?.Invoke(this, openingProgress);
        RaiseLoot(openingProgress);
        ShowGlow(openingProgress);

        var sparkProgress = GetPhaseProgress(progress, OpeningStart, end: 1);
        ShowSparks(sparkProgress);
    }

    /// <summary>The loot lies under the closed lid, and rises a little as soon as the lid has made room for it.</summary>
    void RaiseLoot(float openingProgress)
    {
        const float scaleUnderLid = 0.75f;
        var growth = GetPhaseProgress(openingProgress, start: 0.35f, end: 1);
        ScalePart("loot", float.Lerp(scaleUnderLid, 1, Ease.BackOut.GetProgress(growth)));
    }

    /// <summary>The light behind the mystery box becomes brighter and larger while the box opens.</summary>
    void ShowGlow(float openingProgress)
    {
        glow.Tint = glow.Tint with { A = 0.25f + 0.75f * openingProgress };
        glow.Object.LocalScale = new(0.7f + 0.5f * Ease.BackOut.GetProgress(openingProgress));
    }

    /// <summary>Returns the progress of a part of the animation, from 0 before its start to 1 after its end.</summary>
    static float GetPhaseProgress(float progress, float start, float end) => Math.Clamp((progress - start) / (end - start), 0, 1);

    /// <summary>Returns a value that rises from 0 to 1 and falls back to 0 during a part of the animation. Before and after this part, returns 0.</summary>
    static float RiseAndFall(float progress, float start, float end)
    {
        var isInPhase = progress > start && progress < end;
        return isInPhase ? MathF.Sin((progress - start) / (end - start) * MathF.PI) : 0;
    }

    /// <summary>The mystery box shakes more and more until it jumps.</summary>
    static void Shake(SceneObject body, float progress)
    {
        // with these frequencies, the box turns to and fro about 3 times, and tilts about 5 times
        const float turnFrequency = 61, tiltFrequency = 94;
        const float maxTurnDegrees = 3, maxTiltDegrees = 5;

        var strength = progress < JumpStart ? progress / JumpStart : 0;
        var turnDegrees = MathF.Sin(progress * turnFrequency) * maxTurnDegrees * strength;
        var tiltDegrees = MathF.Sin(progress * tiltFrequency) * maxTiltDegrees * strength;
        body.LocalEulerAngles = new(0, turnDegrees, tiltDegrees);
    }

    /// <summary>The mystery box jumps, and is squashed a little when it lands.</summary>
    static void JumpAndLand(SceneObject body, float progress)
    {
        const float maxJumpHeight = 0.3f, maxSquash = 0.1f;

        var jumpHeight = RiseAndFall(progress, JumpStart, JumpEnd) * maxJumpHeight;
        body.LocalPosition = new(0, jumpHeight, 0);

        // the box becomes lower and wider
        var squash = RiseAndFall(progress, JumpEnd, OpeningEnd) * maxSquash;
        body.LocalScale = new(1 + squash, 1 - squash, 1 + squash);
    }

    /// <summary>Lets sparks fly out of the box. They fade on their way.</summary>
    void ShowSparks(float progress)
    {
        var boxSize = Rect.Size.X;
        var hasStarted = progress > 0;
        var opacity = hasStarted ? 1 - progress * progress : 0;

        for (var index = 0; index < sparks.Length; index++)
        {
            sparks[index].Rect.AnchoredPosition = GetSparkPosition(index, progress, boxSize);
            sparks[index].Tint = sparks[index].Tint with { A = opacity };
        }
    }

    /// <summary>Returns the position of a spark, measured from the middle of the box. The spark flies up or to the side, and falls more and more.</summary>
    Vector2 GetSparkPosition(int index, float progress, float boxSize)
    {
        var angle = GetSparkAngle(index);
        var distance = GetMaxSparkDistance(index, boxSize) * Ease.QuadOut.GetProgress(progress);
        var x = MathF.Cos(angle) * distance;

        var startHeight = boxSize * 0.08f;
        var riseHeight = MathF.Sin(angle) * distance;
        var fallHeight = boxSize * 0.22f * progress * progress;
        return new(x, startHeight + riseHeight - fallHeight);
    }

    /// <summary>Returns the direction in which a spark flies. The sparks spread like an open fan, from the right over the top to the left.</summary>
    float GetSparkAngle(int index)
    {
        // begins and ends a little above the horizontal, so that the first and the last spark fly upwards, too
        var partOfHalfCircle = 0.08f + 0.84f * index / (sparks.Length - 1);
        return MathF.PI * partOfHalfCircle;
    }

    /// <summary>Returns how far a spark flies. The sine gives each spark another distance.</summary>
    static float GetMaxSparkDistance(int index, float boxSize) => boxSize * (0.42f + 0.16f * MathF.Sin(index * 5.1f));

    /// <summary>The lock falls down in front of the box, and disappears at the end. The lid tilts back.</summary>
    void DropLockAndTiltLid(float progress)
    {
        MovePart("lock", new(0.1f * progress, -0.55f * progress * progress, 0.34f * progress));
        TurnPart("lock", new(80 * progress, 0, -40 * progress));
        ScalePart("lock", 1 - GetPhaseProgress(progress, start: 0.72f, end: 1));
        TiltLid(progress);
    }

    /// <summary>The lid flies up while it spins, lands on the ground beside the box, and leans against it.</summary>
    void ThrowLidBesideBox(float progress)
    {
        const float flightHeight = 0.9f;
        var height = flightHeight * MathF.Sin(progress * MathF.PI);
        MovePart("lid", new(0.49f * progress, height - 0.05f * progress, 0));
        TurnPart("lid", new(0, 360 * Ease.QuadOut.GetProgress(progress), -70 * progress));
    }

    /// <summary>The lid tilts back.</summary>
    void TiltLid(float progress) => TurnPart("lid", new(-72 * Ease.BackOut.GetProgress(progress), 0, 0));

    /// <summary>Returns a part of the model, or null. Stores where the part is before it moves for the first time.</summary>
    SceneObject? FindPart(string name)
    {
        var part = modelView.ModelView.FindPart(name);
        if (part is not null)
            restPositions.TryAdd(name, part.LocalPosition);
        return part;
    }

    void TurnPart(string name, Vector3 degrees) => FindPart(name)?.LocalEulerAngles = degrees;

    void MovePart(string name, Vector3 offset) => FindPart(name)?.LocalPosition = restPositions[name] + offset;

    void ScalePart(string name, float scale) => FindPart(name)?.LocalScale = new(MathF.Max(0.001f, scale));
}
