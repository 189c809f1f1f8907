namespace Vantor;

/// <summary>Calls one of several callbacks by its number: for the marks of an animation.</summary>
public class TriggerIndexedEvent : Component
{
    public CallbackList?[] triggerEvent = [];

    public void Trigger(int index) => triggerEvent[index]?.Invoke();
}
