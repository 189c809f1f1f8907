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
        var to = scaleRefs[doEnable ? 1 : 0];
        if (disableGOWhenDone && (doEnable || !animated))
            Element.SetActive(doEnable);
        if (!animated)
        {
            Element.LocalScale = to;
            return;
        }

        StartTween(() => Element.LocalScale, to, value => Element.LocalScale = value, Vector3.Lerp).OnEnd = () =>
        {
            if (disableGOWhenDone && !doEnable && !hasEntered)
                Element.SetActive(false);
        };
    }
}
