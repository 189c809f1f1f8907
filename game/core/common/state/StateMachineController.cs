namespace Vantor.StateMachine;

/// <summary>Manages several states by key. One of them is current. A change exits the old state and enters the new one.</summary>
public class StateMachineController<TKey, TState> where TKey : notnull where TState : class, IState
{
    public delegate void StateMachineEvent(TKey key, TState? state);

    readonly Dictionary<TKey, TState> statesDictionary = [];
    StateMachineEvent? _onStateMachineChange;

    public StateMachineController() : this(default!) { }

    public StateMachineController(TKey defaultState) => currentStateKey = defaultState;

    public TKey currentStateKey { get; protected set; }

    public TState? currentStateValue => currentStateKey is null ? null : statesDictionary.GetValueOrDefault(currentStateKey);

    /// <summary>Raised after each change of the current state. A new listener is also called immediately, with the current state.</summary>
    public event StateMachineEvent OnStateMachineChange
    {
        add
        {
            value(currentStateKey, currentStateValue);
            _onStateMachineChange += value;
        }
        remove => _onStateMachineChange -= value;
    }

    /// <summary>Starts with the state that was added first or, if <paramref name="setFirstState"/> is false, with the current one.</summary>
    public virtual void Start(bool setFirstState)
    {
        if (setFirstState)
            SetState(statesDictionary.Keys.First(), forceState: true);
        else
            ResumeCurrentState();
    }

    /// <summary>Enters the current state again, after <see cref="Stop"/> has exited it.</summary>
    void ResumeCurrentState()
    {
        currentStateValue?.Enter();
        _onStateMachineChange?.Invoke(currentStateKey, currentStateValue);
    }

    public virtual void Stop() => currentStateValue?.Exit();

    public virtual void Clear() => statesDictionary.Clear();

    /// <summary>Enters the state that was added after the current one. Returns false if the current state is the last.</summary>
    public virtual bool NextState()
    {
        var nextIndex = GetCurrentStateIndex() + 1;
        if (nextIndex >= statesDictionary.Count)
            return false;

        SetState(statesDictionary.Keys.ElementAt(nextIndex));
        return true;
    }

    /// <summary>Exits the current state and enters another one. If the new state is the current one already, this only happens if the state allows it, or if
    /// <paramref name="forceState"/> is true.</summary>
    public virtual void SetState(TKey newState, bool forceState = false)
    {
        var isCurrentState = EqualityComparer<TKey>.Default.Equals(newState, currentStateKey);
        var canEnterAgain = forceState || currentStateValue?.CanTransitionTheSameState == true;
        if (isCurrentState && !canEnterAgain)
            return;

        currentStateValue?.Exit();
        currentStateKey = newState;

        // from now on, this is the value of the new state
        currentStateValue?.Enter();
        _onStateMachineChange?.Invoke(currentStateKey, currentStateValue);
    }

    public int GetCurrentStateIndex() => GetStateIndex(currentStateKey);

    /// <summary>Returns the position of a state in the order in which the states were added, or -1 if there is no such state.</summary>
    public int GetStateIndex(TKey key) => statesDictionary.Keys.ToList().IndexOf(key);

    public void AddState(TKey key, TState value) => statesDictionary[key] = value;

    public Dictionary<TKey, TState> GetDictionary() => statesDictionary;

    public T GetValueState<T>(TKey key) where T : TState => (T)statesDictionary[key];

    public bool TryGetValueState(TKey key, out TState? value) => statesDictionary.TryGetValue(key, out value);
}
