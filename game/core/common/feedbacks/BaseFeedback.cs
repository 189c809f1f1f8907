namespace Vantor.Feedbacks;

/// <summary>Base class of short reactions that the player sees or hears, such as a sound, a movement or a colour.</summary>
public abstract class BaseFeedback
{
    /// <summary>If false, <see cref="FeedbacksSystem"/> skips this feedback when it plays or stops all its feedbacks.</summary>
    public bool isActive = true;

    /// <summary>The system that plays this feedback and runs its coroutines.</summary>
    public FeedbacksSystem feedbacksSystem { get; private set; } = null!;

    /// <summary>Name by which the feedback can be found. By default the name of its class.</summary>
    public virtual string feedbackName { get; set; }

    protected BaseFeedback() => feedbackName = GetType().Name;

    public virtual void Initialize(FeedbacksSystem feedbacksSystem) => this.feedbacksSystem = feedbacksSystem;

    public abstract void PlayFeedback();
    public abstract void StopFeedback();
}
