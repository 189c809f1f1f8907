namespace Vantor.Tutorial;

/// <summary>A step that does nothing and ends immediately.</summary>
public class NoneTutorialState : TutorialStateBase
{
    public override void Enter()
    {
        base.Enter();
        End(TriggerNextStateType.Automatic);
    }
}
