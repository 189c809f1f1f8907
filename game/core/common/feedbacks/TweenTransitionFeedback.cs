namespace Vantor.Feedbacks;

/// <summary>Plays a transition from its beginning, whatever state it is in.</summary>
public class TweenTransitionFeedback : BaseFeedback
{
    public TweenTransition tweenTransition = null!;
    public bool enable = true;
    public bool disableTransitionWhenStopFeedback;

    /// <summary>True if the transition starts after a random delay between <see cref="minTimeDelay"/> and <see cref="maxTimeDelay"/>.</summary>
    public bool randomDelay;

    public float minTimeDelay;
    public float maxTimeDelay;

    public override void PlayFeedback()
    {
        if (randomDelay)
            tweenTransition.enterDelay = MyRandom.Range(minTimeDelay, maxTimeDelay);
        tweenTransition.SetState(!enable);
        tweenTransition.DoTween(enable);
    }

    public override void StopFeedback()
    {
        if (disableTransitionWhenStopFeedback)
            tweenTransition.DoTween(!enable);
    }
}
