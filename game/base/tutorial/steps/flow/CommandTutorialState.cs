namespace Vantor.Tutorial;

/// <summary>Base class for steps that do something and end at once.</summary>
public abstract class CommandTutorialState : TutorialStateBase
{
    protected abstract void Command();

    public override void Enter()
    {
        base.Enter();
        Command();
        End(TriggerNextStateType.Automatic);
    }
}
