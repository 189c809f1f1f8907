namespace Vantor.StateMachine;

/// <summary>Something that is in force while its key is the current one.</summary>
public interface IState
{
    /// <summary>Whether asking for the current key again leaves and enters this state.</summary>
    bool CanTransitionTheSameState { get; set; }

    void Enter();

    void Exit();
}

/// <summary>A state that is a component of the scene.</summary>
public abstract class StateBase : Component, IState
{
    public abstract bool CanTransitionTheSameState { get; set; }
    public abstract void Enter();
    public abstract void Exit();
}
