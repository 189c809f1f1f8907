namespace Vantor;

/// <summary>The scaffold that surrounds a building during an upgrade. After the upgrade, it stays until the player taps the building.</summary>
public class UpgradeScaffold : Component
{
    const string ModelName = "scaffold";

    /// <summary>The width, height and depth of the scaffold, in metres.</summary>
    public Vector3 scaffoldSize;

    ModelView? scaffold;

    public UpgradingAnimationStage Stage { get; private set; }

    /// <param name="skipsAnimation">Whether to change the stage at once, without an animation.</param>
    public void SetStage(UpgradingAnimationStage stage, bool skipsAnimation)
    {
        if (Stage == stage && !skipsAnimation)
            return;

        Stage = stage;
        var isShown = stage is UpgradingAnimationStage.UPGRADING or UpgradingAnimationStage.COMPLETED;
        if (scaffold is null && !isShown)
            return;

        scaffold ??= new SceneObject(ModelName, Object).Add<ModelView>(static view =>
        {
            view.ModelName = ModelName;
            view.CastsShadow = false;
        });
        scaffold.ModelStateName = stage == UpgradingAnimationStage.COMPLETED ? "completed" : "";
        World.Tweens.SkipToEnd(this);
        var full = scaffoldSize / scaffold.Model.Bounds.Size;
        scaffold.Object.SetActive(isShown || !skipsAnimation);
        if (skipsAnimation)
            scaffold.Object.LocalScale = full;
        else
            AnimateChange(full, isShown);
    }

    void AnimateChange(Vector3 fullScale, bool isShown)
    {
        var (from, to) = isShown
            ? (fullScale with { Y = fullScale.Y * (Stage == UpgradingAnimationStage.COMPLETED ? 0.9f : 0.02f) }, fullScale)
            : (fullScale, fullScale with { Y = fullScale.Y * 0.02f });
        var shown = scaffold!.Object;
        shown.LocalScale = from;
        _ = new ValueTween<Vector3>(this, () => shown.LocalScale, to, value => shown.LocalScale = value, Vector3.Lerp)
        {
            Seconds = 0.5f,
            Ease = isShown ? Ease.BackOut : Ease.QuadIn,
            OnEnd = () => shown.SetActive(isShown),
        };
        if (!isShown)
            (Object.Get<ParticleEffect>() ?? Object.Add<ParticleEffect>(static particles =>
            {
                particles.Style = ParticleStyle.Confetti;
                particles.PlaysOnEnable = false;
            })).Play();
    }
}
