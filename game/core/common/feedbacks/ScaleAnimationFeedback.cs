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
        // slightly longer than each of the two movements, so that the first one has ended when the second one begins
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
            tween?.Kill();
            // restores the size even if the animation was interrupted; otherwise the next animation would enlarge the element further
            target.LocalScale = originalScale;
        }
    }

    public override void StopFeedback() => coroutineAnimation?.Stop();
}
