namespace Oskel.Transition;

/// <summary>Keeps touches off at once, but is seen only when it lasts: what is over in a moment does not flicker.</summary>
public class PatientTransition : BaseTransition
{
    public SceneObject content = null!;
    public CanvasGroup group = null!;

    /// <summary>Seconds before it is seen.</summary>
    public float patience = 0.5f;
    public float fadeTime = 0.2f;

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
        since = World.Time.Real;
        content.SetActive(true);
    }

    protected override void OnStep()
    {
        if (!content.ActiveSelf || (hasEntered && World.Time.Real - since < patience))
            return;
        var step = World.Time.UnscaledDelta / fadeTime;
        group.Alpha = Math.Clamp(group.Alpha + (hasEntered ? step : -step), 0, 1);
        if (!hasEntered && group.Alpha == 0)
            content.SetActive(false);
    }
}
