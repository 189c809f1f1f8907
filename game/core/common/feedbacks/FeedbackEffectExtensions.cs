namespace Vantor.Feedbacks;

/// <summary>Adds feedbacks to objects in the code that builds a page.</summary>
public static class FeedbackEffectExtensions
{
    public static FeedbacksSystem AddFeedbackEffects(this SceneObject owner, params List<BaseFeedback> feedbacks) =>
        owner.Add<FeedbacksSystem>(system => system.feedbacks = feedbacks);
}
