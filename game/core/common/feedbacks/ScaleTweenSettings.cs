namespace Vantor.Feedbacks;

/// <summary>Describes how one element is scaled.</summary>
public class ScaleTweenSettings(SceneObject target, TweenSettings tweenSettings, Vector3[]? scaleRefs = null)
{
    public SceneObject target = target;
    public TweenSettings tweenSettings = tweenSettings;

    /// <summary>The scale at the start and the scale at the end.</summary>
    public Vector3[] scaleRefs = scaleRefs ?? [Vector3.Zero, Vector3.One];

    public Tween DoTween()
    {
        KillTargetTweens();
        target.LocalScale = scaleRefs[0];
        return target.TweenScale(scaleRefs[1], tweenSettings.movementTime, tweenSettings.tweenType, tweenSettings.GetDelay(), unscaled: true);
    }

    public void KillTargetTweens() => target.World.Tweens.Kill(target);
}
