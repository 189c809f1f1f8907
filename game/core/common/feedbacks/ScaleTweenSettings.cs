namespace Vantor.Feedbacks;

/// <summary>How one element grows.</summary>
public class ScaleTweenSettings(SceneObject target, TweenSettings tweenSettings, Vector3[]? scaleRefs = null)
{
    public SceneObject target = target;
    public TweenSettings tweenSettings = tweenSettings;

    /// <summary>At the start and at the end.</summary>
    public Vector3[] scaleRefs = scaleRefs ?? [Vector3.Zero, Vector3.One];

    public Tween DoTween()
    {
        KillTargetTweens();
        target.LocalScale = scaleRefs[0];
        return target.TweenScale(scaleRefs[1], tweenSettings.movementTime, tweenSettings.tweenType, tweenSettings.GetDelay(), unscaled: true);
    }

    public void KillTargetTweens() => target.World.Tweens.Kill(target);
}
