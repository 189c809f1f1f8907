namespace Vantor;

/// <summary>The scaffold that surrounds a building during an upgrade. After the upgrade, it stays until the player taps the building.</summary>
public class UpgradeScaffold : Component
{
    const string ModelName = "scaffold";

    /// <summary>The height of the scaffold before it grows from the ground and after it has sunk into it, as a fraction of its full height.</summary>
    const float HiddenHeightFraction = 0.02f;

    /// <summary>The height from which the scaffold springs up when the upgrade is completed, as a fraction of its full height.</summary>
    const float CompletedStartHeightFraction = 0.9f;

    const float AnimationSeconds = 0.5f, GrowthSeconds = 0.9f;

    const float BuilderScale = 1.15f, BuilderHeight = 2.4f;

    /// <summary>The width, height and depth of the scaffold, in metres.</summary>
    public Vector3 scaffoldSize;

    ModelView? scaffold;

    /// <summary>The builder who works on the scaffold during the upgrade.</summary>
    SceneObject? builder;

    public UpgradingAnimationStage Stage { get; private set; }

    /// <summary>Shows or hides the scaffold, as this stage of the upgrade requires it.</summary>
    public void SetStage(UpgradingAnimationStage stage, bool skipsAnimation)
    {
        // without an animation, the same stage can be set again. This ends an animation that is still running
        if (Stage == stage && !skipsAnimation)
            return;

        Stage = stage;
        var isShown = stage is UpgradingAnimationStage.UPGRADING or UpgradingAnimationStage.COMPLETED;
        if (scaffold is null && !isShown)
            return;

        scaffold ??= CreateScaffold();

        // a scaffold that sinks into the ground keeps its look
        if (isShown)
            scaffold.ModelStateName = stage == UpgradingAnimationStage.COMPLETED ? "completed" : "";

        World.Tweens.SkipToEnd(this);

        var fullScale = scaffoldSize / scaffold.Model.Bounds.Size;
        scaffold.Object.LocalScale = fullScale;
        ShowBuilder(fullScale, skipsAnimation);
        if (skipsAnimation)
        {
            scaffold.Object.SetActive(isShown);
            return;
        }

        // the scaffold is visible during both animations
        scaffold.Object.SetActive(true);
        if (isShown)
            AnimateAppearance(scaffold.Object, fullScale);
        else
            AnimateDisappearance(scaffold.Object, fullScale);
    }

    ModelView CreateScaffold() => new SceneObject(ModelName, Object).Add<ModelView>(static view =>
    {
        view.ModelName = ModelName;
        view.CastsShadow = false;
    });

    /// <summary>Shows a builder on the upper planks at the front, but only during the upgrade.</summary>
    void ShowBuilder(Vector3 scaffoldScale, bool skipsAnimation)
    {
        var isWorking = Stage == UpgradingAnimationStage.UPGRADING;
        if (isWorking && builder is null)
        {
            builder = new SceneObject("builder", Object) { LocalEulerAngles = new(0, 180, 0), LocalScale = new(BuilderScale) };
            MovingPartAnimator.AddToModel(builder.Add<ModelView>(static view => view.ModelName = "builder"));
        }

        builder?.SetActive(isWorking);
        if (!isWorking)
            return;

        var placeOnPlanks = new Vector3(-1.6f, 6.12f, 4.65f) * scaffoldScale;
        builder!.LocalPosition = placeOnPlanks;
        if (skipsAnimation)
            return;

        // the builder rises from the ground together with the scaffold
        builder.LocalPosition = placeOnPlanks with { Y = -BuilderHeight };
        Animate(() => builder.LocalPosition, placeOnPlanks, value => builder.LocalPosition = value, GrowthSeconds, Ease.QuadInOut);
    }

    void AnimateAppearance(SceneObject scaffoldObject, Vector3 fullScale)
    {
        var isCompleted = Stage == UpgradingAnimationStage.COMPLETED;
        var startHeightFraction = isCompleted ? CompletedStartHeightFraction : HiddenHeightFraction;
        scaffoldObject.LocalScale = fullScale with { Y = fullScale.Y * startHeightFraction };
        if (isCompleted)
            AnimateScale(scaffoldObject, fullScale, AnimationSeconds, Ease.BackOut);
        else
            AnimateScale(scaffoldObject, fullScale, GrowthSeconds, Ease.QuadInOut);
    }

    /// <summary>Lets the scaffold sink into the ground, with confetti.</summary>
    void AnimateDisappearance(SceneObject scaffoldObject, Vector3 fullScale)
    {
        var flatScale = fullScale with { Y = fullScale.Y * HiddenHeightFraction };
        AnimateScale(scaffoldObject, flatScale, AnimationSeconds, Ease.QuadIn, onEnd: () => scaffoldObject.SetActive(false));

        var confetti = Object.Get<ParticleEffect>() ?? AddConfetti();
        confetti.Play();
    }

    ParticleEffect AddConfetti() => Object.Add<ParticleEffect>(static particles =>
    {
        particles.Style = ParticleStyle.Confetti;
        particles.PlaysOnEnable = false;
    });

    void AnimateScale(SceneObject scaffoldObject, Vector3 scale, float seconds, Ease ease, Action? onEnd = null) =>
        Animate(() => scaffoldObject.LocalScale, scale, value => scaffoldObject.LocalScale = value, seconds, ease, onEnd);

    /// <summary>Starts an animation that ends at once when the scaffold gets another stage.</summary>
    void Animate(Func<Vector3> read, Vector3 to, Action<Vector3> write, float seconds, Ease ease, Action? onEnd = null) =>
        _ = new ValueTween<Vector3>(this, read, to, write, Vector3.Lerp) { Seconds = seconds, Ease = ease, OnEnd = onEnd };
}
