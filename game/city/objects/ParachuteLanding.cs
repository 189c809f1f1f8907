using Vantor.Tutorial.Requirements;

namespace Vantor;

/// <summary>Lets a gift come down by parachute. When it has landed, the cloth sinks to the ground behind it, and slides under the gift.</summary>
sealed class ParachuteLanding : Component
{
    /// <summary>The height in metres at which the gift begins to fall. It is above the screen.</summary>
    const float StartHeight = 45;

    /// <summary>The fractions of the flight after which the parachute begins to open, and is fully open.</summary>
    const float OpeningStart = 0.1f, OpeningEnd = 0.35f;

    /// <summary>How far the gift swings to each side, in radians, and how often it does so during the flight.</summary>
    const float SwingAngle = 0.2f, SwingCount = 2;

    /// <summary>How far from its place the gift begins to fall. The wind carries it past the left side of the clock tower, as the player sees it.</summary>
    static readonly Vector3 driftStart = new(-11, 0, -11);

    /// <summary>The length of the ropes, which is the distance between the gift and the point around which it swings, in metres.</summary>
    const float RopeLength = 3;

    /// <summary>Seconds for which the cloth lies on the ground, and in which it then slides under the gift.</summary>
    const float ClothRestSeconds = 0.5f, ClothSlideSeconds = 0.6f;

    /// <summary>The gift's model, which moves relative to this object.</summary>
    public SceneObject Model = null!;

    SceneObject parachute = null!;
    ParticleEffect dust = null!;

    protected override void OnCreated()
    {
        parachute = new SceneObject("parachute", Model) { LocalPosition = new(0, 1.9f, 0) };
        parachute.Add<ModelView>(static view => view.ModelName = "gift_parachute");
        dust = Object.Add<ParticleEffect>(static effect =>
        {
            effect.Style = ParticleStyle.Dust;
            effect.PlaysOnEnable = false;
        });
    }

    /// <summary>Starts the flight. If the city was hidden before the gift has landed, the flight starts again.</summary>
    protected override void OnEnabled()
    {
        if (World.GetSingleton<GiftLandingState>().HasLanded)
            return;

        World.Tweens.Kill(Model);
        ShowFlight(0);
        StartRoutine(FallIntoView());
    }

    /// <summary>Waits until no loading screen hides the city, and then lets the gift come down.</summary>
    IEnumerator FallIntoView()
    {
        const float flightSeconds = 2.8f;
        yield return new WaitWhile(static () => WaitRequirementNoLoadingScreen.IsLoadingScreenShown);
        Model.TweenValue(static () => 0, 1, ShowFlight, flightSeconds, Ease.Linear).OnEnd = Land;
    }

    /// <param name="progress">The fraction of the flight that has passed, from 0 to 1.</param>
    void ShowFlight(float progress)
    {
        // the gift becomes slower and slower. At first, it is four times as fast as at the end
        var remaining = 1 - progress;
        var height = StartHeight * (remaining + remaining * remaining * remaining) / 2;

        // the swinging gets weaker, and ends at the ground
        var angle = MathF.Sin(progress * SwingCount * MathF.Tau) * SwingAngle * remaining;
        Model.LocalPosition = driftStart * remaining + new Vector3(MathF.Sin(angle) * RopeLength, height, 0);
        Model.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, angle);

        ShowParachute(progress);
    }

    /// <summary>Lets the parachute open in the air. It then flutters, which makes it a little wider and narrower again and again.</summary>
    void ShowParachute(float flightProgress)
    {
        const float foldedWidth = 0.12f, flutterStrength = 0.04f, flutterSpeed = 40;
        var openFraction = Maths.InverseLerp(OpeningStart, OpeningEnd, flightProgress);
        var flutter = MathF.Sin(flightProgress * flutterSpeed) * flutterStrength * openFraction;
        var width = float.Lerp(foldedWidth, 1, Ease.BackOut.GetProgress(openFraction)) + flutter;

        // the narrower the parachute, the longer it is
        const float lengthening = 0.15f;
        parachute.LocalScale = new(width, 1 + lengthening * (1 - width), width);
    }

    void Land()
    {
        const float bounceSeconds = 0.4f;
        World.GetSingleton<GiftLandingState>().HasLanded = true;
        dust.Play();
        Model.LocalScale = new(1.15f, 0.75f, 1.15f);
        Model.TweenScale(Vector3.One, bounceSeconds, Ease.BackOut);

        // the cloth tips over backwards. On the ground, the numbers of its scale are its width, depth and height. It is small, because there are people around
        const float sinkSeconds = RewardedVideoCityObjView.ParachuteCollapseSeconds;
        var scaleOnGround = new Vector3(0.5f, 0.35f, 0.12f);
        parachute.TweenRotation(Maths.AnglesToRotation(new(-90, 0, 0)), sinkSeconds, Ease.QuadIn);
        parachute.TweenLocalPosition(new(0, 0.2f, -0.2f), sinkSeconds, Ease.QuadIn);
        parachute.TweenScale(scaleOnGround, sinkSeconds, Ease.QuadIn).OnEnd = HideCloth;
    }

    /// <summary>Pulls the cloth under the gift, where it is no longer visible.</summary>
    void HideCloth()
    {
        var scaleUnderGift = new Vector3(0.12f, 0.1f, 0.04f);
        parachute.TweenLocalPosition(new(0, 0.1f, 0), ClothSlideSeconds, Ease.QuadInOut, delay: ClothRestSeconds);
        parachute.TweenScale(scaleUnderGift, ClothSlideSeconds, Ease.QuadInOut, delay: ClothRestSeconds).OnEnd = parachute.Destroy;
    }
}

/// <summary>Remembers that the gift has landed, so that it already stands there when the player returns from another city.</summary>
sealed class GiftLandingState
{
    public bool HasLanded;
}
