using System.Diagnostics.CodeAnalysis;

namespace Vantor.Feedbacks;

/// <summary>Starts several feedbacks at the same time, and stops them at the same time.</summary>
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

    /// <summary>Returns the first feedback with this name.</summary>
    public BaseFeedback? GetFeedback(string feedbackName) => feedbacks.Find(feedback => feedback.feedbackName == feedbackName);

    /// <summary>Returns the first feedback of this type.</summary>
    public T? GetFeedback<T>() where T : BaseFeedback => feedbacks.OfType<T>().FirstOrDefault();

    /// <summary>Returns the first feedback with this name and type.</summary>
    public T? GetFeedback<T>(string feedbackName) where T : BaseFeedback =>
        feedbacks.OfType<T>().FirstOrDefault(feedback => feedback.feedbackName == feedbackName);

    public bool TryGetFeedback<T>(string feedbackName, [NotNullWhen(true)] out T? feedback) where T : BaseFeedback =>
        (feedback = GetFeedback<T>(feedbackName)) is not null;

    public bool Contains(string feedbackName) => GetFeedback(feedbackName) is not null;

    /// <summary>Adds a feedback. If it is added after <see cref="OnCreated"/>, it isn't initialized and can't run coroutines.</summary>
    public void Add(BaseFeedback feedback) => feedbacks.Add(feedback);
}
