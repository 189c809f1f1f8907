namespace Vantor.Feedbacks;

/// <summary>What layouts give an object to answer with.</summary>
public static class FeedbackLayout
{
    public static FeedbacksSystem AddFeedbacks(this SceneObject owner, params List<BaseFeedback> feedbacks) => owner.Add<FeedbacksSystem>(system => system.feedbacks = feedbacks);
}
