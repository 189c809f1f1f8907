namespace Oskel.Transition;

/// <summary>Blocks touches immediately, but appears only after a delay, so that short waits don't make the screen flicker.</summary>
public class PatientTransition : BaseTransition
{
    public SceneObject content = null!;
    public CanvasGroup group = null!;

    /// <summary>Delay in seconds before it becomes visible.</summary>
    public float patience = 0.7f;
    public float fadeTime = 0.2f;

    /// <summary>Returns true while something else on the screen is moving. The delay then starts again, because the player sees that the game is
    /// running.</summary>
    public Func<bool>? isLively;

    double since;

    public override void SetState(bool doEnable)
    {
        hasEntered = doEnable;
        group.Alpha = doEnable ? 1 : 0;
        group.BlocksRays = doEnable;
        content.SetActive(doEnable);
    }

    public override void DoTween(bool doEnable)
    {
        if (doEnable == hasEntered)
            return;
        hasEntered = doEnable;
        group.BlocksRays = doEnable;
        // if it is still fading out from the last time, it stays visible without a delay
        since = group.Alpha > 0 ? World.Time.Real - patience : World.Time.Real;
        content.SetActive(true);
    }

    protected override void OnStep()
    {
        if (!content.ActiveSelf)
            return;
        if (hasEntered && isLively?.Invoke() == true)
            since = World.Time.Real;
        var isSeen = hasEntered && World.Time.Real - since >= patience;
        var step = World.Time.UnscaledDelta / fadeTime;
        group.Alpha = Math.Clamp(group.Alpha + (isSeen ? step : -step), 0, 1);
        if (!hasEntered && group.Alpha == 0)
            content.SetActive(false);
    }
}
