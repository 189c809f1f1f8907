namespace Vantor.Tutorial;

/// <summary>Tells the game something, and is done.</summary>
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
