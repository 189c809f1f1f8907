namespace Vantor.Tutorial;

/// <summary>A tutorial step that waits until a scene is loaded.</summary>
public class WaitSceneLoadState : TutorialStateBase
{
    public string nameScene = "";

    public override void Enter()
    {
        base.Enter();
        StartRoutine(WaitForScene());
    }

    /// <summary>Waits until the scene is loaded, and ends the step in the next frame.</summary>
    IEnumerator WaitForScene()
    {
        while (tutorialController.World.Scenes.Find(nameScene) is null)
            yield return null;

        yield return WaitEndOfFrame.Instance;
        yield return null;
        End(TriggerNextStateType.Automatic);
    }
}
