namespace Vantor;

/// <summary>Invokes one of several callbacks by its index.</summary>
public class TriggerIndexedEvent : Component
{
    public CallbackList?[] triggerEvent = [];

    public void Trigger(int index) => triggerEvent[index]?.Invoke();
}
