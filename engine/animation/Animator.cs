namespace Engine;

/// <summary>A component that plays one animation state at a time. It changes to another state when a condition on its parameters holds.</summary>
public sealed class Animator : Component
{
    readonly Dictionary<string, AnimationState> states = [];
    readonly List<(string? From, string To, Func<Animator, bool> Condition)> transitions = [];
    readonly Dictionary<string, float> parameters = [];
    readonly HashSet<string> triggers = [];
    AnimationState? currentState, initialState;
    float elapsedSeconds;

    public float PlaybackSpeed { get; set; } = 1;

    /// <summary>True if the animation keeps its speed while game time is slowed or stopped.</summary>
    public bool IgnoresTimeScale { get; set; }

    public string CurrentStateName => currentState?.Name ?? "";

    /// <summary>The time since the current state began, divided by the state's length: 0.5 is the middle of the first play, 1.5 the middle of the
    /// second.</summary>
    public float NormalisedTime => currentState is { Seconds: > 0 } state ? elapsedSeconds / state.Seconds : 1;

    /// <summary>True until the current state has played to its end for the first time. Always true for a state that loops.</summary>
    public bool IsPlaying => currentState is { } state && (state.Loops || elapsedSeconds < state.Seconds);

    /// <summary>Adds a state. The first state that is added starts immediately.</summary>
    public Animator AddState(AnimationState state)
    {
        states[state.Name] = state;
        initialState ??= state;
        if (currentState is null)
            Play(state.Name);
        return this;
    }

    /// <summary>Adds a transition from one state (null: from any state) to another. It happens as soon as the condition holds.</summary>
    public Animator AddTransition(string? from, string to, Func<Animator, bool> condition)
    {
        transitions.Add((from, to, condition));
        return this;
    }

    /// <summary>Changes to a state immediately, without a transition.</summary>
    /// <param name="normalisedTime">Where the animation begins, from 0 (its start) to 1 (its end).</param>
    public void Play(string state, float normalisedTime = 0)
    {
        if (!states.TryGetValue(state, out var next))
        {
            Log.Warning($"{Object} has no animation \"{state}\"");
            return;
        }

        currentState = next;
        elapsedSeconds = normalisedTime * next.Seconds;
        next.OnEntered?.Invoke();
        ShowCurrentState();
    }

    /// <summary>Clears all parameters and triggers, and plays the first state again.</summary>
    public void Reset()
    {
        parameters.Clear();
        triggers.Clear();
        if (initialState is not null)
            Play(initialState.Name);
    }

    public bool GetBool(string name) => parameters.GetValueOrDefault(name) != 0;

    public int GetInt(string name) => (int)parameters.GetValueOrDefault(name);

    public void SetBool(string name, bool value) => SetFloat(name, value ? 1 : 0);

    public void SetInt(string name, int value) => SetFloat(name, value);

    public void SetFloat(string name, float value)
    {
        parameters[name] = value;
        TryTransition();
    }

    /// <summary>Sets a trigger: a parameter that is cleared again by the next transition (see <see cref="AddTransition"/>).</summary>
    public void SetTrigger(string name)
    {
        triggers.Add(name);
        TryTransition();
    }

    public void ResetTrigger(string name) => triggers.Remove(name);

    public bool HasTrigger(string name) => triggers.Contains(name);

    /// <summary>Changes to the next state, if the condition of a transition holds.</summary>
    void TryTransition()
    {
        foreach (var (from, to, condition) in transitions)
        {
            var startsHere = from is null || from == CurrentStateName;
            var leadsElsewhere = to != CurrentStateName;
            if (startsHere && leadsElsewhere && condition(this))
            {
                triggers.Clear();
                Play(to);
                return;
            }
        }
    }

    protected internal override void OnStep()
    {
        if (currentState is not { } state)
            return;

        // an animation that has ended needs no more steps if nothing can follow it
        var hasEnded = elapsedSeconds >= state.Seconds;
        var canContinue = state.Loops || state.NextStateName is not null || transitions.Count > 0;
        if (hasEnded && !canContinue)
            return;

        var deltaSeconds = IgnoresTimeScale ? World.Time.UnscaledDeltaSeconds : World.Time.DeltaSeconds;
        elapsedSeconds += deltaSeconds * PlaybackSpeed;
        ShowCurrentState();
        if (elapsedSeconds >= state.Seconds && state.NextStateName is { } next)
            Play(next);
        else
            TryTransition();
    }

    /// <summary>Draws the current moment of the animation.</summary>
    void ShowCurrentState()
    {
        if (currentState?.ShowAtProgress is not { } show)
            return;

        var progress = currentState.Loops ? NormalisedTime % 1 : Math.Min(1, NormalisedTime);
        show(progress);
    }
}

/// <summary>A state of an <see cref="Animator"/>: an animation with a name and a length.</summary>
public sealed record AnimationState(string Name, float Seconds = 0)
{
    public bool Loops { get; init; }

    /// <summary>Draws one moment of the animation. The argument is the progress, from 0 (start of the animation) to 1 (its end).</summary>
    public Action<float>? ShowAtProgress { get; init; }

    /// <summary>Called each time the state begins.</summary>
    public Action? OnEntered { get; init; }

    /// <summary>The name of the state that follows when this one has played once; null for none.</summary>
    public string? NextStateName { get; init; }
}
