namespace Vantor.Feedbacks;

/// <summary>Enlarges an element once, then shrinks it back.</summary>
public class ScaleAnimationFeedback : BaseFeedback
{
    public SceneObject? targetTransform;
    public float targetScale = 1.3f;

    /// <summary>Seconds in which the element grows. It shrinks in the same time.</summary>
    public float timeAnimation = 1;

    Routine? coroutineAnimation;

    bool animationIsOn => coroutineAnimation is { IsDone: false };

    public override void PlayFeedback()
    {
        if (!animationIsOn && targetTransform is { IsActiveInHierarchy: true })
            coroutineAnimation = feedbacksSystem.StartRoutine(Pulse(targetTransform));
    }

    /// <summary>Enlarges the element, then shrinks it back.</summary>
    IEnumerator Pulse(SceneObject target)
    {
        // a little longer than the movement, so that the element has stopped growing before it begins to shrink
        var waitSeconds = timeAnimation + 0.01f;
        var originalScale = target.LocalScale;
        Tween? tween = null;
        try
        {
            tween = target.TweenScale(originalScale * targetScale, timeAnimation);
            yield return new WaitSeconds(waitSeconds);
            tween = target.TweenScale(originalScale, timeAnimation);
            yield return new WaitSeconds(waitSeconds);
        }
        finally
        {
            // the animation may have been interrupted while the element was enlarged
            tween?.Kill();
            target.LocalScale = originalScale;
        }
    }

    public override void StopFeedback() => coroutineAnimation?.Stop();
}
