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

    IEnumerator Pulse(SceneObject target)
    {
        var originalScale = target.LocalScale;
        Tween? tween = null;
        try
        {
            foreach (var scale in (Vector3[])[originalScale * targetScale, originalScale])
            {
                tween = target.TweenScale(scale, timeAnimation);
                yield return new WaitSeconds(timeAnimation + 0.01f);
            }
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
