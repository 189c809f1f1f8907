namespace Vantor;

/// <summary>The scaffold that surrounds a building during an upgrade. After the upgrade, it stays until the player taps the building.</summary>
public class UpgradeScaffold : Component
{
    const string ModelName = "scaffold";

    /// <summary>The height of the scaffold before it grows from the ground and after it has sunk into it, as a fraction of its full height.</summary>
    const float HiddenHeight = 0.02f;

    /// <summary>The height from which the scaffold springs up when the upgrade is completed, as a fraction of its full height.</summary>
    const float CompletedStartHeight = 0.9f;

    /// <summary>The width, height and depth of the scaffold, in metres.</summary>
    public Vector3 scaffoldSize;

    ModelView? scaffold;

    public UpgradingAnimationStage Stage { get; private set; }

    /// <param name="skipsAnimation">Whether to change the stage at once, without an animation.</param>
    public void SetStage(UpgradingAnimationStage stage, bool skipsAnimation)
    {
        // without an animation, the same stage is set again, because it may still be animated
        if (Stage == stage && !skipsAnimation)
            return;

        Stage = stage;
        var isShown = stage is UpgradingAnimationStage.UPGRADING or UpgradingAnimationStage.COMPLETED;
        if (scaffold is null && !isShown)
            return;

        scaffold ??= CreateScaffold();
        scaffold.ModelStateName = stage == UpgradingAnimationStage.COMPLETED ? "completed" : "";
        World.Tweens.SkipToEnd(this);

        var fullScale = scaffoldSize / scaffold.Model.Bounds.Size;
        if (skipsAnimation)
        {
            scaffold.Object.SetActive(isShown);
            scaffold.Object.LocalScale = fullScale;
            return;
        }

        // the scaffold also stays visible while it disappears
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

    void AnimateAppearance(SceneObject scaffoldObject, Vector3 fullScale)
    {
        var startHeight = Stage == UpgradingAnimationStage.COMPLETED ? CompletedStartHeight : HiddenHeight;
        scaffoldObject.LocalScale = fullScale with { Y = fullScale.Y * startHeight };
        AnimateScale(scaffoldObject, fullScale, Ease.BackOut);
    }

    /// <summary>Lets the scaffold sink into the ground, with confetti.</summary>
    void AnimateDisappearance(SceneObject scaffoldObject, Vector3 fullScale)
    {
        scaffoldObject.LocalScale = fullScale;
        AnimateScale(scaffoldObject, fullScale with { Y = fullScale.Y * HiddenHeight }, Ease.QuadIn, onEnd: () => scaffoldObject.SetActive(false));

        var confetti = Object.Get<ParticleEffect>() ?? Object.Add<ParticleEffect>(static particles =>
        {
            particles.Style = ParticleStyle.Confetti;
            particles.PlaysOnEnable = false;
        });
        confetti.Play();
    }

    void AnimateScale(SceneObject scaffoldObject, Vector3 scale, Ease ease, Action? onEnd = null) =>
        _ = new ValueTween<Vector3>(this, () => scaffoldObject.LocalScale, scale, value => scaffoldObject.LocalScale = value, Vector3.Lerp)
        {
            Seconds = 0.5f,
            Ease = ease,
            OnEnd = onEnd,
        };
}
