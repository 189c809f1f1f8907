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

    /// <summary>Time at which the delay has begun, in real seconds.</summary>
    double delayStart;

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

        // an overlay that is still fading out appears again at once, as if the delay were already over
        var isStillVisible = canvasGroup.Alpha > 0;
        var now = World.Time.RealSeconds;
        delayStart = isStillVisible ? now - delaySeconds : now;

        // OnStep fades the overlay in after the delay, or out
        content.SetActive(true);
    }

    protected override void OnStep()
    {
        if (!content.IsActiveSelf)
            return;

        if (hasEntered && shouldRestartDelay?.Invoke() == true)
            delayStart = World.Time.RealSeconds;

        var isDelayOver = World.Time.RealSeconds - delayStart >= delaySeconds;
        var isFadingIn = hasEntered && isDelayOver;
        var alphaStep = World.Time.UnscaledDeltaSeconds / fadeSeconds;
        canvasGroup.Alpha = Math.Clamp(canvasGroup.Alpha + (isFadingIn ? alphaStep : -alphaStep), 0, 1);

        var hasFadedOut = !hasEntered && canvasGroup.Alpha == 0;
        if (hasFadedOut)
            content.SetActive(false);
    }
}
