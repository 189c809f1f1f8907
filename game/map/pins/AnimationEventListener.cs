namespace Vantor;

/// <summary>Calls an action when an animation reaches a certain moment.</summary>
public class AnimationEventListener : Component
{
    Action? callback;

    public void SetCallback(Action? callback) => this.callback = callback;

    public void DoCallback() => callback?.Invoke();
}

/// <summary>Calls actions when an animation reaches certain moments. Each moment has a name.</summary>
public class AnimationMultiEventListener : Component
{
    readonly Dictionary<string, Action> callbacks = [];

    public void SetCallback(string eventName, Action callback) => callbacks[eventName] = callback;

    public void DoCallback(string eventName) => callbacks.GetValueOrDefault(eventName)?.Invoke();
}
