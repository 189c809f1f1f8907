namespace SplashScene;

/// <summary>Shows the first picture for a while, which the player may cut short, and goes on to the next scene.</summary>
public partial class SplashScreenBehaviour : Component
{
    /// <summary>Seconds after which a touch goes on.</summary>
    public float timetoEnableSkip;

    /// <summary>Seconds after which it goes on by itself.</summary>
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
        if (!canSkipScene || (World.Input.Touches.Count == 0 && World.Input.Pressed.Count == 0))
            return;
        StopRoutine(task);
        ChangeScene();
    }

    void ChangeScene()
    {
        canSkipScene = false;
        var next = World.Scenes.Load(sceneName);
        leave?.Invoke(next).Forget();
    }
}
