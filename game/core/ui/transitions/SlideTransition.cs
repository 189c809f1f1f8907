namespace Oskel.Transition;

/// <summary>Moves an element sideways out of its parent, and back in. The parent needs a <see cref="ClipMask"/>, which hides what is outside.</summary>
public class SlideTransition : TweenTransition
{
    /// <summary>The side on which the element is hidden: -1 for the left, 1 for the right.</summary>
    public int hiddenSide = 1;

    float HiddenX => hiddenSide * Element.Parent!.Rect!.Width;

    protected override void Apply(bool doEnable, bool animated)
    {
        if (!animated)
        {
            MoveTo(0);
            Element.SetActive(doEnable);
            return;
        }

        // an element that is still moving continues from where it is
        if (!Element.IsActiveSelf)
            MoveTo(HiddenX);
        Element.SetActive(true);
        var newX = doEnable ? 0 : HiddenX;
        StartTween(() => Element.Rect!.AnchoredPosition.X, to: newX, MoveTo, Maths.Lerp).OnEnd = () => Element.SetActive(hasEntered);
    }

    void MoveTo(float x) => Element.Rect!.AnchoredPosition = Element.Rect.AnchoredPosition with { X = x };
}
