using System.Diagnostics.CodeAnalysis;

namespace Vantor.Feedbacks;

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

    /// <summary>The first feedback of this name.</summary>
    public BaseFeedback? GetFeedback(string feedbackName) => feedbacks.Find(feedback => feedback.feedbackName == feedbackName);

    /// <summary>The first feedback of a kind.</summary>
    public T? GetFeedback<T>() where T : BaseFeedback => feedbacks.OfType<T>().FirstOrDefault();

    /// <summary>The first feedback that has both this name and this kind.</summary>
    public T? GetFeedback<T>(string feedbackName) where T : BaseFeedback => feedbacks.OfType<T>().FirstOrDefault(feedback => feedback.feedbackName == feedbackName);

    public bool TryGetFeedback<T>(string feedbackName, [NotNullWhen(true)] out T? feedback) where T : BaseFeedback =>
        (feedback = GetFeedback<T>(feedbackName)) is not null;

    public bool Contains(string feedbackName) => GetFeedback(feedbackName) is not null;

    /// <summary>Appends a feedback that needs no routines: nobody initializes it.</summary>
    public void Add(BaseFeedback feedback) => feedbacks.Add(feedback);
}
