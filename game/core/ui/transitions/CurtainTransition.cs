using System.Numerics;
using Engine;

namespace Oskel.Transition;

/// <summary>Lets parts glide over the screen from its edges, and back beyond them, on screens of any shape.</summary>
public class CurtainTransition : TweenTransition
{
    /// <param name="hidden">How far it stands beside its place when hidden, in shares of the screen.</param>
    public readonly record struct Part(SceneObject one, Vector2 hidden);

    public Part[] parts = [];

    float share = 1;

    protected override void Apply(bool doEnable, bool animated)
    {
        foreach (var part in parts)
            part.one.SetActive(true);
        var to = doEnable ? 1 : 0;
        if (animated)
            Run(() => share, to, Place, Maths.Lerp).OnEnd = Rest;
        else
        {
            Place(to);
            Rest();
        }
    }

    void Place(float value)
    {
        share = value;
        foreach (var (one, hidden) in parts)
        {
            one.Rect!.Stretch();
            one.Rect.AnchorMin = hidden * (1 - share);
            one.Rect.AnchorMax = Vector2.One + hidden * (1 - share);
        }
    }

    void Rest()
    {
        foreach (var part in parts)
            part.one.SetActive(hasEntered);
    }
}
