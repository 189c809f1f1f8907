using System.Collections;
using System.Numerics;
using Engine;

namespace Vantor.Feedbacks;

/// <summary>Lets an element grow and shrink once.</summary>
public class ScaleAnimationFeedback : BaseFeedback
{
    public SceneObject? targetTransform;
    public float targetScale = 1.3f;

    /// <summary>Seconds of each way.</summary>
    public float timeAnimation = 1;

    Routine? coroutineAnimation;
    Vector3 originalScale;

    bool animationIsOn => coroutineAnimation is { IsDone: false };

    public override void PlayFeedback()
    {
        if (!animationIsOn && targetTransform is { ActiveInHierarchy: true })
            coroutineAnimation = feedbacksSystem.StartRoutine(Pulse(targetTransform));
    }

    IEnumerator Pulse(SceneObject target)
    {
        originalScale = target.LocalScale;
        foreach (var scale in (Vector3[])[originalScale * targetScale, originalScale])
        {
            target.TweenScale(scale, timeAnimation);
            yield return new WaitSeconds(timeAnimation + 0.01f);
        }
    }

    /// <summary>The element gets its size back, so that it does not grow with each interrupted pulse.</summary>
    public override void StopFeedback()
    {
        if (!animationIsOn)
            return;
        coroutineAnimation!.Stop();
        if (targetTransform.OrNone() is not { } target)
            return;
        target.World.Tweens.Kill(target);
        target.LocalScale = originalScale;
    }
}
