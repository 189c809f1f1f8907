namespace Vantor.Tutorial;

/// <summary>Does nothing, and is done.</summary>
public class NoneTutorialState : TutorialStateBase
{
    public override void Enter()
    {
        base.Enter();
        End(TriggerNextStateType.Automatic);
    }
}
