namespace Vantor.Tutorial;

/// <summary>A tutorial step that waits until the city has finished the animation of a changed building.</summary>
public class WaitCityBuildingFeedbackTutorialState : TutorialStateBase
{
    public override void Enter()
    {
        base.Enter();
        StartRoutine(Wait());
    }

    IEnumerator Wait()
    {
        while (GameData.CityAnimation.IsRunning)
            yield return null;
        End(TriggerNextStateType.Automatic);
    }
}
