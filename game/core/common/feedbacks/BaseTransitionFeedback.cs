namespace Vantor.Feedbacks;

/// <summary>Shows or hides an element with a transition. When the feedback is stopped, it does the opposite.</summary>
public class BaseTransitionFeedback : BaseFeedback
{
    public BaseTransition? transition;
    public bool enable = true;

    public override void PlayFeedback() => transition?.DoTween(enable);

    public override void StopFeedback() => transition?.DoTween(!enable);
}
