namespace Oskel.Transition;

/// <summary>Fades an element in and out. While it fades in, it already blocks touches on what lies behind it,
/// but its buttons react only when it is fully visible.</summary>
public class CanvasGroupTransition : TweenTransition
{
    public CanvasGroup? targetCanvas;

    /// <summary>Alpha when hidden, and alpha when shown.</summary>
    public float[] alphaRefs = [0, 1];

    /// <summary>True to deactivate the element when it has faded out.</summary>
    public bool disableGOWhenDone;

    public CanvasGroup TargetCanvas => targetCanvas ??= Element.Get<CanvasGroup>() ?? Element.Add<CanvasGroup>();

    protected override void Apply(bool doEnable, bool animated)
    {
        var group = TargetCanvas;
        if (disableGOWhenDone && (doEnable || !animated))
            Element.SetActive(doEnable);
        group.CatchesTouches = doEnable;
        if (!doEnable || !animated)
            group.IsInteractable = doEnable;
        var alpha = alphaRefs[doEnable ? 1 : 0];
        if (!animated)
        {
            group.Alpha = alpha;
            return;
        }

        StartTween(() => group.Alpha, alpha, value => group.Alpha = value, Maths.Lerp).OnEnd = () =>
        {
            if (doEnable)
                group.IsInteractable = true;
            else if (disableGOWhenDone && !hasEntered)
                Element.SetActive(false);
        };
    }
}
