namespace Vantor;

/// <summary>The scaffold that surrounds a building during an upgrade. After the upgrade, it stays until the player taps the building.</summary>
public class UpgradeScaffold : Component
{
    const string ModelName = "scaffold";

    const float BuilderScale = 1.15f;

    const float RiseSeconds = 0.45f;

    /// <summary>The width, height and depth of the scaffold, in metres.</summary>
    public Vector3 scaffoldSize;

    ModelView? scaffold;

    /// <summary>The builder who works on the scaffold during the upgrade.</summary>
    SceneObject? builder;

    /// <summary>How much of the scaffold is above the ground, from 0 to 1.</summary>
    float visibleFraction;

    public UpgradingAnimationStage Stage { get; private set; }

    bool IsShown => Stage is UpgradingAnimationStage.UPGRADING or UpgradingAnimationStage.COMPLETED;

    /// <summary>Shows or hides the scaffold, as this stage of the upgrade requires it. With an animation, it rises from the ground or sinks into it.</summary>
    public void SetStage(UpgradingAnimationStage stage, bool skipsAnimation)
    {
        // without an animation, the same stage can be set again. This ends an animation that is still running
        if (Stage == stage && !skipsAnimation)
            return;

        Stage = stage;
        World.Tweens.Kill(this);
        if (scaffold is null && !IsShown)
            return;

        if (skipsAnimation)
        {
            ShowStage(visibleFraction: 1);
            return;
        }

        // the scaffold of the previous stage sinks first. This takes no time if none is visible
        var secondsToSink = visibleFraction * BuildingFeedbackFactory.SinkSeconds;
        AnimateVisibleFraction(end: 0, secondsToSink).OnEnd = LetStageRise;
    }

    void LetStageRise()
    {
        ShowStage(visibleFraction: 0);
        if (IsShown)
            AnimateVisibleFraction(end: 1, RiseSeconds);
    }

    ValueTween<float> AnimateVisibleFraction(float end, float seconds) =>
        this.TweenValue(() => visibleFraction, end, SetVisibleFraction, seconds, Ease.SineInOut);

    void ShowStage(float visibleFraction)
    {
        scaffold ??= CreateScaffold();
        scaffold.ModelStateName = Stage == UpgradingAnimationStage.COMPLETED ? "completed" : "";
        scaffold.Object.SetActive(IsShown);
        ShowBuilder();
        SetVisibleFraction(visibleFraction);
    }

    /// <summary>Cuts the ribbon around a building whose upgrade is complete: its ends jump back to the posts, and the bow falls to the ground. The returned
    /// task ends then.</summary>
    public Task CutRibbon()
    {
        if (scaffold is null)
            return Task.CompletedTask;

        const float jumpSeconds = 0.22f, fallSeconds = 0.4f, bowHeightOnGround = 1.2f;
        var rolledUp = new Vector3(0.03f, 1, 1);
        scaffold.FindPart("ribbon_left")?.TweenScale(rolledUp, jumpSeconds, Ease.QuadIn);
        scaffold.FindPart("ribbon_right")?.TweenScale(rolledUp, jumpSeconds, Ease.QuadIn);
        if (scaffold.FindPart("bow") is { } bow)
            bow.TweenLocalPosition(bow.LocalPosition with { Y = bowHeightOnGround }, fallSeconds, Ease.QuadIn);
        return Wait.Seconds(fallSeconds);
    }

    ModelView CreateScaffold() => new SceneObject(ModelName, Object).Add<ModelView>(static view =>
    {
        view.ModelName = ModelName;
        view.CastsShadow = false;
    });

    /// <summary>Shows a builder on the scaffold, but only during the upgrade.</summary>
    void ShowBuilder()
    {
        var isWorking = Stage == UpgradingAnimationStage.UPGRADING;
        if (isWorking && builder is null)
        {
            builder = new SceneObject("builder", Object) { LocalEulerAngles = new(0, 90, 0), LocalScale = new(BuilderScale) };
            MovingPartAnimator.AddToModel(builder.Add<ModelView>(static view => view.ModelName = "builder"));
        }

        builder?.SetActive(isWorking);
    }

    void SetVisibleFraction(float fraction)
    {
        visibleFraction = fraction;
        if (scaffold is null)
            return;

        var fullScale = scaffoldSize / scaffold.Model.Bounds.Size;
        var scale = fullScale with { Y = fullScale.Y * MathF.Max(BuildingFeedbackFactory.SunkHeight, fraction) };
        scaffold.Object.LocalScale = scale;

        // the builder stands on the upper planks at the left
        builder?.LocalPosition = new Vector3(-4.65f, 6.12f, -1.8f) * scale;
    }
}
