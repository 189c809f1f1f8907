namespace Vantor.UI;

/// <summary>A round mark on a progress bar. It shows whether the bar has not reached it, has just reached it or has passed it.</summary>
public class TrailCheckItem : Component, IPooled
{
    public SceneObject? inProgressObject;
    public SceneObject? completedObject;
    public SceneObject? lockedObject;
    public FeedbacksSystem? inProgressFeedbacks;
    public FeedbacksSystem? completedFeedbacks;
    public FeedbacksSystem? lockedFeedbacks;
    public CallbackList<TrailCheckState> OnStateChangeEvent = new();

    public int index { get; private set; } = -1;
    public TrailCheckState currentState { get; private set; }

    public virtual void SetIndex(int index) => this.index = index;

    public void SetState(TrailCheckState state)
    {
        if (state != currentState)
        {
            GetFeedback(currentState)?.StopFeedbacks();
            currentState = state;
            GetFeedback(state)?.PlayFeedbacks();
            OnStateChange(state);
        }

        inProgressObject?.SetActive(state == TrailCheckState.IN_PROGRESS);
        completedObject?.SetActive(state == TrailCheckState.COMPLETED);
        lockedObject?.SetActive(state == TrailCheckState.LOCKED);
    }

    protected virtual void OnStateChange(TrailCheckState state) => OnStateChangeEvent.Invoke(state);

    FeedbacksSystem? GetFeedback(TrailCheckState state) => state switch
    {
        TrailCheckState.IN_PROGRESS => inProgressFeedbacks,
        TrailCheckState.COMPLETED => completedFeedbacks,
        TrailCheckState.LOCKED => lockedFeedbacks,
        _ => null,
    };

    public void ResetTrailItem() => SetState(TrailCheckState.NONE);

    public virtual void OnTakenFromPool() { }

    public virtual void OnReturnedToPool() => ResetTrailItem();

    public enum TrailCheckState
    {
        NONE = -1,
        IN_PROGRESS = 0,
        COMPLETED = 1,
        LOCKED = 2,
    }
}
