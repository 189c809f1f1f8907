namespace Vantor.Trigger;

/// <summary>Base class for triggers that fire when a certain game event is sent.</summary>
public abstract class MatchingEventTrigger<T, TEvent> : TriggerEffect<T> where T : TriggerSettings where TEvent : GameEvent
{
    /// <summary>Returns whether this event fires the trigger. Called for each event of type <typeparamref name="TEvent"/>.</summary>
    protected abstract bool MatchesEvent(TEvent gameEvent);

    public override void SetTrigger(Action callback)
    {
        base.SetTrigger(callback);
        EventManager.Instance.AddListener<TEvent>(OnEvent);
    }

    public override void ReleaseTrigger() => EventManager.InstanceOrNull?.RemoveListener<TEvent>(OnEvent);

    void OnEvent(TEvent gameEvent)
    {
        if (MatchesEvent(gameEvent))
            FireTrigger();
    }
}
