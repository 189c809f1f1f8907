using Engine;

namespace Vantor;

/// <summary>Feedbacks that are played and stopped together, in order.</summary>
public class FeedbacksSystem : Component
{
    public List<BaseFeedback> feedbacks = [];

    protected override void OnCreated()
    {
        foreach (var feedback in feedbacks)
            feedback.Initialize(this);
    }

    public void PlayFeedbacks()
    {
        foreach (var feedback in feedbacks)
            if (feedback.isActive)
                feedback.PlayFeedback();
    }

    public void StopFeedbacks()
    {
        foreach (var feedback in feedbacks)
            if (feedback.isActive)
                feedback.StopFeedback();
    }
}
