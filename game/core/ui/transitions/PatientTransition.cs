namespace Oskel.Transition;

/// <summary>Keeps touches off at once, but is seen only when it lasts: what is over in a moment does not flicker.</summary>
public class PatientTransition : BaseTransition
{
    public SceneObject content = null!;
    public CanvasGroup group = null!;

    /// <summary>Seconds before it is seen.</summary>
    public float patience = 0.7f;
    public float fadeTime = 0.2f;

    /// <summary>Whether the player sees by something else that the game goes on; then it isn't seen.</summary>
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
        // what is still seen stays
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
