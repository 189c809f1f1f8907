namespace Oskel.Transition;

/// <summary>Scales an element between two sizes.</summary>
public class ScaleTransition : TweenTransition
{
    /// <summary>Scale when hidden, and scale when shown.</summary>
    public Vector3[] scaleRefs = [Vector3.Zero, Vector3.One];

    /// <summary>True if the object is deactivated while it is hidden.</summary>
    public bool disableGOWhenDone;

    /// <summary>Returns by how much the shown element is larger than its usual size. Null if it always has its usual size.</summary>
    public Func<float>? getEnlargement;

    public Vector3 ShownScale => scaleRefs[1] * (getEnlargement?.Invoke() ?? 1);

    Vector3 HiddenScale => scaleRefs[0];
    bool IsInactiveWhileHidden => disableGOWhenDone;

    protected override void Apply(bool doEnable, bool animated)
    {
        if (!animated)
            ShowOrHide(doEnable);
        else if (doEnable)
            Grow();
        else
            Shrink();
    }

    void ShowOrHide(bool isShown)
    {
        if (IsInactiveWhileHidden)
            Element.SetActive(isShown);
        Element.LocalScale = isShown ? ShownScale : HiddenScale;
    }

    void Grow()
    {
        if (IsInactiveWhileHidden)
            ActivateAtCurrentScale(Element);
        AnimateScale(ShownScale);
    }

    void Shrink()
    {
        var animation = AnimateScale(HiddenScale);
        animation.OnEnd = () =>
        {
            if (IsInactiveWhileHidden && !hasEntered)
                Element.SetActive(false);
        };
    }

    // never negative, because some eases go a little beyond the end, and the element would then appear upside down
    Tween AnimateScale(Vector3 newScale) =>
        StartTween(() => Element.LocalScale, to: newScale, scale => Element.LocalScale = Vector3.Max(scale, Vector3.Zero), Vector3.Lerp);
}
