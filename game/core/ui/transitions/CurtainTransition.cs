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
            // it moves as a whole: a size that differs by a rounding would have it painted anew in each frame
            var (rect, way) = (one.Rect!, hidden * (1 - share) * one.Parent!.Rect!.Size);
            rect.AnchorMin = Vector2.Zero;
            rect.AnchorMax = Vector2.One;
            rect.SizeDelta = Vector2.Zero;
            rect.AnchoredPosition = way;
        }
    }

    void Rest()
    {
        foreach (var part in parts)
            part.one.SetActive(hasEntered);
    }
}
