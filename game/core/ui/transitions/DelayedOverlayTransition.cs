namespace Oskel.Transition;

/// <summary>Shows an overlay that blocks touches immediately, but becomes visible only after a delay. Short waits then don't make the screen flicker.</summary>
public class DelayedOverlayTransition : BaseTransition
{
    public SceneObject content = null!;
    public CanvasGroup canvasGroup = null!;

    /// <summary>Seconds until the overlay becomes visible.</summary>
    public float delaySeconds = 0.7f;
    public float fadeSeconds = 0.2f;

    /// <summary>Returns true while something else on the screen is moving.
    /// During this time, the overlay stays invisible, because the player sees that the game is running. The delay begins afterwards.</summary>
    public Func<bool>? shouldRestartDelay;

    double waitStart;

    public override void SetState(bool doEnable)
    {
        hasEntered = doEnable;
        canvasGroup.Alpha = doEnable ? 1 : 0;
        canvasGroup.CatchesTouches = doEnable;
        content.SetActive(doEnable);
    }

    public override void DoTween(bool doEnable)
    {
        if (doEnable == hasEntered)
            return;

        hasEntered = doEnable;
        canvasGroup.CatchesTouches = doEnable;

        // skips the delay if the overlay is still fading out
        waitStart = canvasGroup.Alpha > 0 ? World.Time.RealSeconds - delaySeconds : World.Time.RealSeconds;
        content.SetActive(true);
    }

    protected override void OnStep()
    {
        if (!content.IsActiveSelf)
            return;

        if (hasEntered && shouldRestartDelay?.Invoke() == true)
            waitStart = World.Time.RealSeconds;
        var isVisible = hasEntered && World.Time.RealSeconds - waitStart >= delaySeconds;
        var alphaStep = World.Time.UnscaledDeltaSeconds / fadeSeconds;
        canvasGroup.Alpha = Math.Clamp(canvasGroup.Alpha + (isVisible ? alphaStep : -alphaStep), 0, 1);
        if (!hasEntered && canvasGroup.Alpha == 0)
            content.SetActive(false);
    }
}
