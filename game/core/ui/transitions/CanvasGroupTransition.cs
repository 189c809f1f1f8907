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

    float HiddenAlpha => alphaRefs[0];
    float ShownAlpha => alphaRefs[1];
    bool IsInactiveWhileHidden => disableGOWhenDone;

    public CanvasGroup TargetCanvas => targetCanvas ??= Element.Get<CanvasGroup>() ?? Element.Add<CanvasGroup>();

    protected override void Apply(bool doEnable, bool animated)
    {
        if (!animated)
            ShowOrHide(doEnable);
        else if (doEnable)
            FadeIn();
        else
            FadeOut();
    }

    void ShowOrHide(bool isShown)
    {
        var group = TargetCanvas;
        if (IsInactiveWhileHidden)
            Element.SetActive(isShown);
        group.CatchesTouches = isShown;
        group.IsInteractable = isShown;
        group.Alpha = isShown ? ShownAlpha : HiddenAlpha;
    }

    void FadeIn()
    {
        var group = TargetCanvas;
        if (IsInactiveWhileHidden)
            Element.SetActive(true);
        group.CatchesTouches = true;

        var fade = StartTween(() => group.Alpha, to: ShownAlpha, alpha => group.Alpha = alpha, Maths.Lerp);
        fade.OnEnd = () => group.IsInteractable = true;
    }

    void FadeOut()
    {
        var group = TargetCanvas;
        group.CatchesTouches = false;
        group.IsInteractable = false;

        var fade = StartTween(() => group.Alpha, to: HiddenAlpha, alpha => group.Alpha = alpha, Maths.Lerp);
        fade.OnEnd = () =>
        {
            if (IsInactiveWhileHidden && !hasEntered)
                Element.SetActive(false);
        };
    }
}
