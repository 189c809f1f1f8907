namespace Engine;

/// <summary>Methods that are called in order when something happens to a control, such as a click.</summary>
public sealed class CallbackList
{
    readonly List<Action> actions = [];

    public CallbackList Add(Action action)
    {
        actions.Add(action);
        return this;
    }

    public void Remove(Action action) => actions.Remove(action);

    public void Clear() => actions.Clear();

    /// <summary>Calls all methods in the list. A called method may add methods to the list or remove them.</summary>
    public void Invoke()
    {
        // a single method needs no copy of the list, which would allocate memory
        if (actions.Count == 1)
        {
            actions[0]();
            return;
        }

        foreach (var action in actions.ToArray())
            action();
    }
}

/// <summary>A <see cref="CallbackList"/> for methods that have one parameter.</summary>
public sealed class CallbackList<T>
{
    readonly List<Action<T>> actions = [];

    public CallbackList<T> Add(Action<T> action)
    {
        actions.Add(action);
        return this;
    }

    public void Remove(Action<T> action) => actions.Remove(action);

    /// <summary>Calls all methods in the list. A called method may add methods to the list or remove them.</summary>
    public void Invoke(T argument)
    {
        // a single method needs no copy of the list, which would allocate memory
        if (actions.Count == 1)
        {
            actions[0](argument);
            return;
        }

        foreach (var action in actions.ToArray())
            action(argument);
    }
}
