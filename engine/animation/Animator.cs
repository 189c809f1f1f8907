namespace Engine;

/// <summary>Plays one named state at a time and changes it when its parameters say so.</summary>
public sealed class Animator : Component
{
    readonly Dictionary<string, AnimationState> states = [];
    readonly List<(string? From, string To, Func<Animator, bool> Holds)> changes = [];
    readonly Dictionary<string, float> parameters = [];
    readonly HashSet<string> triggers = [];
    AnimationState? current, first;
    float elapsed;

    public float Speed { get; set; } = 1;

    /// <summary>Runs on while game time is slowed or stopped.</summary>
    public bool IsUnscaled { get; set; }

    public string CurrentState => current?.Name ?? "";

    /// <summary>How often the state has played: 0.5 is the middle of the first time.</summary>
    public float NormalisedTime => current is { Seconds: > 0 } state ? elapsed / state.Seconds : 1;

    /// <summary>Whether the state has not yet played once, or plays for ever.</summary>
    public bool IsPlaying => current is { } state && (state.Loops || elapsed < state.Seconds);

    /// <summary>Adds a state; the first one plays at once.</summary>
    public Animator Add(AnimationState state)
    {
        states[state.Name] = state;
        first ??= state;
        if (current is null)
            Play(state.Name);
        return this;
    }

    /// <summary>Changes from one state (null: from any other) to another as soon as a condition holds.</summary>
    public Animator Change(string? from, string to, Func<Animator, bool> when)
    {
        changes.Add((from, to, when));
        return this;
    }

    public void Play(string state, float normalisedTime = 0)
    {
        if (!states.TryGetValue(state, out var next))
        {
            Log.Warning($"{Object} has no animation \"{state}\"");
            return;
        }
        current = next;
        elapsed = normalisedTime * next.Seconds;
        next.Entered?.Invoke();
        Show();
    }

    /// <summary>Forgets all parameters and plays its first state again.</summary>
    public void Reset()
    {
        parameters.Clear();
        triggers.Clear();
        if (first is not null)
            Play(first.Name);
    }

    public bool GetBool(string name) => parameters.GetValueOrDefault(name) != 0;

    public int GetInt(string name) => (int)parameters.GetValueOrDefault(name);

    public void SetBool(string name, bool value) => SetFloat(name, value ? 1 : 0);

    public void SetInt(string name, int value) => SetFloat(name, value);

    public void SetFloat(string name, float value)
    {
        parameters[name] = value;
        ChangeIfDue();
    }

    /// <summary>Is true once: for the first change that asks for it.</summary>
    public void SetTrigger(string name)
    {
        triggers.Add(name);
        ChangeIfDue();
    }

    public void ResetTrigger(string name) => triggers.Remove(name);

    public bool HasTrigger(string name) => triggers.Contains(name);

    void ChangeIfDue()
    {
        foreach (var (from, to, holds) in changes)
            if (CurrentState != to && (from is null || from == CurrentState) && holds(this))
            {
                triggers.Clear();
                Play(to);
                return;
            }
    }

    protected internal override void OnStep()
    {
        if (current is not { } state || (elapsed >= state.Seconds && !state.Loops && state.Next is null && changes.Count == 0))
            return;
        elapsed += (IsUnscaled ? World.Time.UnscaledDelta : World.Time.Delta) * Speed;
        Show();
        if (elapsed >= state.Seconds && state.Next is { } next)
            Play(next);
        else
            ChangeIfDue();
    }

    void Show()
    {
        if (current?.Show is { } show)
            show(current.Loops ? NormalisedTime % 1 : Math.Min(1, NormalisedTime));
    }
}

/// <summary>One thing that an animator can play.</summary>
public sealed record AnimationState(string Name, float Seconds = 0)
{
    public bool Loops { get; init; }

    /// <summary>Puts the object to a share of the state's time.</summary>
    public Action<float>? Show { get; init; }

    /// <summary>Called each time the state begins.</summary>
    public Action? Entered { get; init; }

    /// <summary>The state that follows when this one has played once.</summary>
    public string? Next { get; init; }
}
