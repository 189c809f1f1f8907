namespace Vantor;

/// <summary>Passes on what an animation announces.</summary>
public class AnimationEventListener : Component
{
    Action? callback;

    public void SetCallback(Action? callback) => this.callback = callback;

    public void DoCallback() => callback?.Invoke();
}

/// <summary>Passes on what an animation announces by name.</summary>
public class AnimationMultiEventListener : Component
{
    readonly Dictionary<string, Action> callbacks = [];

    public void SetCallback(string key, Action callback) => callbacks[key] = callback;

    public void DoCallback(string key) => callbacks.GetValueOrDefault(key)?.Invoke();
}
