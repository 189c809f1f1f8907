namespace Tests.Game.Core.Common;

public sealed class StateMachineTests
{
    enum Mode { Idle, Busy, Done }

    sealed class State(string name, List<string> calls) : IState
    {
        public bool CanTransitionTheSameState { get; set; }
        public void Enter() => calls.Add($"into {name}");
        public void Exit() => calls.Add($"out of {name}");
    }

    readonly List<string> calls = [];
    readonly StateMachineController<Mode, State> machine = new();

    public StateMachineTests()
    {
        foreach (var mode in new[] { Mode.Idle, Mode.Busy })
            machine.AddState(mode, new State($"{mode}", calls));
        machine.OnStateMachineChange += (key, state) => calls.Add(state is null ? $"{key} without state" : $"{key}");
        calls.Clear();
    }

    [Fact]
    public void A_change_leaves_the_old_state_enters_the_new_one_and_is_told()
    {
        machine.Start(setFirstState: true);
        machine.SetState(Mode.Busy);
        machine.SetState(Mode.Done);
        machine.SetState(Mode.Busy);
        Assert.Equal(["out of Idle", "into Idle", "Idle", "out of Idle", "into Busy", "Busy", "out of Busy", "Done without state", "into Busy", "Busy"], calls);
    }

    [Fact]
    public void The_current_state_is_entered_again_only_if_it_may_or_must()
    {
        machine.SetState(Mode.Idle);
        Assert.Empty(calls);
        machine.SetState(Mode.Idle, forceState: true);
        machine.GetValueState<State>(Mode.Idle).CanTransitionTheSameState = true;
        machine.SetState(Mode.Idle);
        Assert.Equal(["out of Idle", "into Idle", "Idle", "out of Idle", "into Idle", "Idle"], calls);
    }

    [Fact]
    public void The_next_state_is_the_one_added_after_and_the_last_has_none()
    {
        Assert.True(machine.NextState());
        Assert.Equal((Mode.Busy, 1), (machine.currentStateKey, machine.GetCurrentStateIndex()));
        Assert.False(machine.NextState());
        machine.SetState(Mode.Done);
        Assert.True(machine.NextState());
        Assert.Equal(Mode.Idle, machine.currentStateKey);
        machine.Clear();
        Assert.Equal((Mode.Idle, null), (machine.currentStateKey, machine.currentStateValue));
    }
}
