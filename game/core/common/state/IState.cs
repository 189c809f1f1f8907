namespace Vantor.StateMachine;

/// <summary>A state of a <see cref="StateMachineController{TKey, TState}"/>.</summary>
public interface IState
{
    /// <summary>If true, the state is exited and entered again when it is set although it is already the current one.</summary>
    bool CanTransitionTheSameState { get; set; }

    void Enter();

    void Exit();
}

/// <summary>Base class of states that are components.</summary>
public abstract class StateBase : Component, IState
{
    public abstract bool CanTransitionTheSameState { get; set; }
    public abstract void Enter();
    public abstract void Exit();
}
