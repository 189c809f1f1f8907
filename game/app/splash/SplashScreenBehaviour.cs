namespace SplashScene;

/// <summary>Shows the splash screen for some time, and then loads the next scene. The player can skip it.</summary>
public partial class SplashScreenBehaviour : Component
{
    /// <summary>Seconds before the player can skip the splash screen with a tap.</summary>
    public float timetoEnableSkip;

    /// <summary>Seconds after which the next scene loads automatically.</summary>
    public float timetoHoldOnTheScreen;
    public string sceneName = "";
    public bool canSkipScene;
    public Routine? task;

    protected override void OnStarted() => task = StartRoutine(WaitForEnd());

    IEnumerator WaitForEnd()
    {
        yield return new WaitSeconds(timetoEnableSkip);
        canSkipScene = true;
        yield return new WaitSeconds(timetoHoldOnTheScreen - timetoEnableSkip);
        ChangeScene();
    }

    protected override void OnStep()
    {
        var hasInput = World.Input.Touches.Count > 0 || World.Input.PressedKeys.Count > 0;
        if (canSkipScene && hasInput)
        {
            // ends the waiting, which would otherwise change the scene again
            StopRoutine(task);
            ChangeScene();
        }
    }

    void ChangeScene()
    {
        canSkipScene = false;
        var next = World.Scenes.Load(sceneName);
        startTransition?.Invoke(next).Forget();
    }
}
