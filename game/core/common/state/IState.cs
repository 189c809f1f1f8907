namespace Vantor.StateMachine;

/// <summary>A state of a <see cref="StateMachineController{TKey, TState}"/>.</summary>
public interface IState
{
    /// <summary>True if setting this state while it is already the current one exits it and enters it again. False if nothing happens then.</summary>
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
