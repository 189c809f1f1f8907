namespace Oskel.Transition;

/// <summary>Shows an overlay that blocks touches immediately, but becomes visible only after a delay. Short waits then don't make the screen flicker.</summary>
public class DelayedOverlayTransition : BaseTransition
{
    public SceneObject content = null!;
    public CanvasGroup group = null!;

    /// <summary>Delay in seconds before it becomes visible.</summary>
    public float delay = 0.7f;
    public float fadeTime = 0.2f;

    /// <summary>Returns true while something else on the screen is moving. The delay then starts again, because the player sees that the game is
    /// running.</summary>
    public Func<bool>? hasOtherMotion;

    double waitStart;

    public override void SetState(bool doEnable)
    {
        hasEntered = doEnable;
        group.Alpha = doEnable ? 1 : 0;
        group.CatchesTouches = doEnable;
        content.SetActive(doEnable);
    }

    public override void DoTween(bool doEnable)
    {
        if (doEnable == hasEntered)
            return;
        hasEntered = doEnable;
        group.CatchesTouches = doEnable;
        // skips the delay if the overlay is still fading out
        waitStart = group.Alpha > 0 ? World.Time.RealSeconds - delay : World.Time.RealSeconds;
        content.SetActive(true);
    }

    protected override void OnStep()
    {
        if (!content.ActiveSelf)
            return;
        if (hasEntered && hasOtherMotion?.Invoke() == true)
            waitStart = World.Time.RealSeconds;
        var isVisible = hasEntered && World.Time.RealSeconds - waitStart >= delay;
        var alphaStep = World.Time.UnscaledDelta / fadeTime;
        group.Alpha = Math.Clamp(group.Alpha + (isVisible ? alphaStep : -alphaStep), 0, 1);
        if (!hasEntered && group.Alpha == 0)
            content.SetActive(false);
    }
}
