namespace Vantor.Feedbacks;

/// <summary>Shows or hides an element with a transition, and does the opposite when it is stopped.</summary>
public class BaseTransitionFeedback : BaseFeedback
{
    public BaseTransition? transition;
    public bool enable = true;

    public override void PlayFeedback() => transition?.DoTween(enable);

    public override void StopFeedback() => transition?.DoTween(!enable);
}
