namespace Oskel.Transition;

/// <summary>Scales an element between two sizes.</summary>
public class ScaleTransition : TweenTransition
{
    /// <summary>Scale when hidden, and scale when shown.</summary>
    public Vector3[] scaleRefs = [Vector3.Zero, Vector3.One];

    /// <summary>True if the object is deactivated while it is hidden.</summary>
    public bool disableGOWhenDone;

    protected override void Apply(bool doEnable, bool animated)
    {
        // an element that is hidden with an animation is deactivated when this animation ends
        var isShrinking = animated && !doEnable;
        if (disableGOWhenDone && !isShrinking)
            Element.SetActive(doEnable);

        var scale = doEnable ? scaleRefs[1] : scaleRefs[0];
        if (!animated)
        {
            Element.LocalScale = scale;
            return;
        }

        var tween = StartTween(() => Element.LocalScale, scale, value => Element.LocalScale = value, Vector3.Lerp);
        tween.OnEnd = () =>
        {
            // the element may have been shown again during the animation
            var isStillHidden = !hasEntered;
            if (disableGOWhenDone && isShrinking && isStillHidden)
                Element.SetActive(false);
        };
    }
}
