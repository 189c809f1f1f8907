namespace Vantor.Feedbacks;

/// <summary>Adds feedbacks to objects in layout code.</summary>
public static class FeedbackExtensions
{
    public static FeedbacksSystem AddFeedbacks(this SceneObject owner, params List<BaseFeedback> feedbacks) =>
        owner.Add<FeedbacksSystem>(system => system.feedbacks = feedbacks);
}
