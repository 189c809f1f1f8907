namespace Tests.Game.Core.Common;

public sealed class StateMachineTests
{
    /// <summary>The calls of the states and of the listener, in their order.</summary>
    readonly List<string> recordedCalls = [];
    readonly StateMachineController<Mode, RecordingState> stateMachine = new();

    /// <summary>Creates a state machine with two states. Idle is the current one, and there is no state for <see cref="Mode.Done"/>.</summary>
    public StateMachineTests()
    {
        stateMachine.AddState(Mode.Idle, new RecordingState("Idle", recordedCalls));
        stateMachine.AddState(Mode.Busy, new RecordingState("Busy", recordedCalls));

        // adding the listener calls it once, but the tests only look at later calls
        stateMachine.OnStateMachineChange += (key, state) => recordedCalls.Add(state is null ? $"changed to {key}, without state" : $"changed to {key}");
        recordedCalls.Clear();
    }

    [Fact]
    public void State_change_calls_exit_then_enter_and_then_notifies_listeners()
    {
        // Idle is the current state already, so Start must leave it and enter it again
        stateMachine.Start(setFirstState: true);
        Assert.Equal(["out of Idle", "into Idle", "changed to Idle"], recordedCalls);

        // a change to another state
        recordedCalls.Clear();
        stateMachine.SetState(Mode.Busy);
        Assert.Equal(["out of Idle", "into Busy", "changed to Busy"], recordedCalls);

        // there is no state for Done that could be entered or left, but the listener must be informed
        recordedCalls.Clear();
        stateMachine.SetState(Mode.Done);
        stateMachine.SetState(Mode.Busy);
        Assert.Equal(["out of Busy", "changed to Done, without state", "into Busy", "changed to Busy"], recordedCalls);
    }

    [Fact]
    public void Current_state_is_entered_again_only_if_allowed_or_forced()
    {
        // Idle is the current state already, so nothing must happen
        stateMachine.SetState(Mode.Idle);
        Assert.Empty(recordedCalls);

        // if this is forced, the state must be left and entered again
        string[] callsOfChange = ["out of Idle", "into Idle", "changed to Idle"];
        stateMachine.SetState(Mode.Idle, forceState: true);
        Assert.Equal(callsOfChange, recordedCalls);

        // the same must happen if the state itself allows it
        recordedCalls.Clear();
        stateMachine.GetValueState<RecordingState>(Mode.Idle).CanTransitionTheSameState = true;
        stateMachine.SetState(Mode.Idle);
        Assert.Equal(callsOfChange, recordedCalls);
    }

    [Fact]
    public void NextState_follows_the_order_of_addition_and_stops_at_the_last_state()
    {
        // Busy was added after Idle, which is the current state
        Assert.True(stateMachine.NextState());
        Assert.Equal(Mode.Busy, stateMachine.currentStateKey);
        Assert.Equal(1, stateMachine.GetCurrentStateIndex());

        // Busy is the last state, so none follows
        Assert.False(stateMachine.NextState());

        // there is no state for Done, so the first one must follow
        stateMachine.SetState(Mode.Done);
        Assert.True(stateMachine.NextState());
        Assert.Equal(Mode.Idle, stateMachine.currentStateKey);

        // without its states, the state machine must keep the key of the current one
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
