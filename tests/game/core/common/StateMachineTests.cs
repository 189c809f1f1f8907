namespace Tests.Game.Core.Common;

public sealed class StateMachineTests
{
    /// <summary>The calls of the states, and the names of the states that the listener was informed of.</summary>
    readonly List<string> recordedCalls = [];
    readonly StateMachineController<Mode, RecordingState> stateMachine = new();

    public StateMachineTests()
    {
        foreach (var mode in new[] { Mode.Idle, Mode.Busy })
            stateMachine.AddState(mode, new RecordingState($"{mode}", recordedCalls));

        // a new listener is called immediately, which the tests don't need to see
        stateMachine.OnStateMachineChange += (key, state) => recordedCalls.Add(state is null ? $"{key} without state" : $"{key}");
        recordedCalls.Clear();
    }

    [Fact]
    public void State_change_calls_exit_then_enter_and_then_notifies_listeners()
    {
        stateMachine.Start(setFirstState: true);
        Assert.Equal(["out of Idle", "into Idle", "Idle"], recordedCalls);

        recordedCalls.Clear();
        stateMachine.SetState(Mode.Busy);
        Assert.Equal(["out of Idle", "into Busy", "Busy"], recordedCalls);

        // no state was added for Done
        recordedCalls.Clear();
        stateMachine.SetState(Mode.Done);
        stateMachine.SetState(Mode.Busy);
        Assert.Equal(["out of Busy", "Done without state", "into Busy", "Busy"], recordedCalls);
    }

    [Fact]
    public void Current_state_is_entered_again_only_if_allowed_or_forced()
    {
        // Idle is the current state already
        stateMachine.SetState(Mode.Idle);
        Assert.Empty(recordedCalls);

        // it is entered again if this is forced
        stateMachine.SetState(Mode.Idle, forceState: true);
        Assert.Equal(["out of Idle", "into Idle", "Idle"], recordedCalls);

        // it is also entered again if the state itself allows this
        recordedCalls.Clear();
        stateMachine.GetValueState<RecordingState>(Mode.Idle).CanTransitionTheSameState = true;
        stateMachine.SetState(Mode.Idle);
        Assert.Equal(["out of Idle", "into Idle", "Idle"], recordedCalls);
    }

    [Fact]
    public void NextState_follows_the_order_of_addition_and_stops_at_the_last_state()
    {
        Assert.True(stateMachine.NextState());
        Assert.Equal(Mode.Busy, stateMachine.currentStateKey);
        Assert.Equal(1, stateMachine.GetCurrentStateIndex());
        Assert.False(stateMachine.NextState());

        // no state was added for Done, so the first state follows
        stateMachine.SetState(Mode.Done);
        Assert.True(stateMachine.NextState());
        Assert.Equal(Mode.Idle, stateMachine.currentStateKey);

        // without its states, the state machine keeps the key of the current one
        stateMachine.Clear();
        Assert.Equal(Mode.Idle, stateMachine.currentStateKey);
        Assert.Null(stateMachine.currentStateValue);
    }

    enum Mode { Idle, Busy, Done }

    sealed class RecordingState(string name, List<string> calls) : IState
    {
        public bool CanTransitionTheSameState { get; set; }
        public void Enter() => calls.Add($"into {name}");
        public void Exit() => calls.Add($"out of {name}");
    }
}
