namespace Vantor.Tutorial;

/// <summary>Base class for tutorial steps that run a command and end immediately.</summary>
public abstract class ImmediatelyEndingTutorialState : TutorialStateBase
{
    /// <summary>Called once, when the step starts. The next step begins right afterwards.</summary>
    protected abstract void RunCommand();

    public override void Enter()
    {
        base.Enter();
        RunCommand();
        End(TriggerNextStateType.Automatic);
    }
}
