namespace Vantor.Feedbacks;

/// <summary>Lets an object play feedbacks: short reactions that the player sees or hears, such as a sound or a movement.</summary>
public static class FeedbackEffectFactory
{
    public static FeedbacksSystem AddFeedbackEffects(this SceneObject owner, params List<BaseFeedback> feedbacks) =>
        owner.Add<FeedbacksSystem>(system => system.feedbacks = feedbacks);
}
