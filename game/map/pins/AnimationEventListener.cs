namespace Vantor;

/// <summary>Calls an action when an animation reaches its event.</summary>
public class AnimationEventListener : Component
{
    Action? callback;

    public void SetCallback(Action? callback) => this.callback = callback;

    public void DoCallback() => callback?.Invoke();
}

/// <summary>Calls actions when an animation reaches its named events.</summary>
public class AnimationMultiEventListener : Component
{
    readonly Dictionary<string, Action> callbacks = [];

    public void SetCallback(string key, Action callback) => callbacks[key] = callback;

    public void DoCallback(string key) => callbacks.GetValueOrDefault(key)?.Invoke();
}
