namespace Vantor.Feedbacks;

/// <summary>One thing that answers the player: a sound, a movement, a colour.</summary>
public abstract class BaseFeedback
{
    /// <summary>Played and stopped with the others.</summary>
    public bool isActive = true;

    /// <summary>The player of this feedback; its routines run there.</summary>
    public FeedbacksSystem feedbacksSystem { get; private set; } = null!;

    /// <summary>Its kind's name unless the layout gives it another.</summary>
    public virtual string feedbackName { get; set; }

    protected BaseFeedback() => feedbackName = GetType().Name;

    public virtual void Initialize(FeedbacksSystem feedbacksSystem) => this.feedbacksSystem = feedbacksSystem;

    public abstract void PlayFeedback();
    public abstract void StopFeedback();
}
