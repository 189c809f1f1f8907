namespace Oskel.Transition;

/// <summary>Moves objects that cover the screen in from its edges and out again, on screens of any size.</summary>
public class CurtainTransition : TweenTransition
{
    /// <param name="hiddenOffset">Offset of the object while it is hidden, as a share of the screen's size.</param>
    public readonly record struct Part(SceneObject element, Vector2 hiddenOffset);

    public Part[] parts = [];

    float share = 1;

    protected override void Apply(bool doEnable, bool animated)
    {
        foreach (var part in parts)
            part.element.SetActive(true);
        var to = doEnable ? 1 : 0;
        if (animated)
            Run(() => share, to, MoveParts, Maths.Lerp).OnEnd = FinishMovement;
        else
        {
            MoveParts(to);
            FinishMovement();
        }
    }

    void MoveParts(float value)
    {
        share = value;
        foreach (var (one, hidden) in parts)
        {
            // keeps the size constant, because even a rounding difference would make the object be drawn anew in each frame
            var (rect, way) = (one.Rect!, hidden * (1 - share) * one.Parent!.Rect!.Size);
            rect.AnchorMin = Vector2.Zero;
            rect.AnchorMax = Vector2.One;
            rect.SizeDelta = Vector2.Zero;
            rect.AnchoredPosition = way;
        }
    }

    void FinishMovement()
    {
        foreach (var part in parts)
            part.element.SetActive(hasEntered);
    }
}
