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

        // an element that fades in becomes interactable at the end; one that fades out is deactivated at the end
        var isFadingIn = animated && doEnable;
        var isFadingOut = animated && !doEnable;
        if (disableGOWhenDone && !isFadingOut)
            Element.SetActive(doEnable);
        group.CatchesTouches = doEnable;
        if (!isFadingIn)
            group.IsInteractable = doEnable;

        var alpha = alphaRefs[doEnable ? 1 : 0];
        if (!animated)
        {
            group.Alpha = alpha;
            return;
        }

        var fade = StartTween(() => group.Alpha, alpha, value => group.Alpha = value, Maths.Lerp);
        fade.OnEnd = () => FinishFade(doEnable);
    }

    /// <summary>Enables the buttons of an element that has faded in, or deactivates an element that has faded out.</summary>
    void FinishFade(bool doEnable)
    {
        if (doEnable)
            TargetCanvas.IsInteractable = true;
        else if (disableGOWhenDone && !hasEntered)
            Element.SetActive(false);
    }
}
