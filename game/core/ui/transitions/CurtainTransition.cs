namespace Oskel.Transition;

/// <summary>Covers the screen with objects that move in from its edges, and uncovers it again. Works with any size of the screen. While the objects move in,
/// the whole screen already blocks touches on what lies behind it.</summary>
public class CurtainTransition : TweenTransition
{
    public MovingPart[] parts = [];

    /// <summary>How far the parts have moved in: 0 if they are off the screen, 1 if they cover it.</summary>
    float coveredFraction = 1;

    /// <summary>An invisible graphic over the whole screen. It blocks touches.</summary>
    BoxGraphic? touchBlocker;

    protected override void Apply(bool doEnable, bool animated)
    {
        touchBlocker ??= Object.Add<BoxGraphic>(static shape => shape.Style = Theme.Transparent);
        touchBlocker.CatchesTouches = doEnable;

        // parts that uncover the screen stay active until they have left it
        foreach (var part in parts)
            part.element.SetActive(true);

        var newFraction = doEnable ? 1 : 0;
        if (animated)
        {
            var movement = StartTween(() => coveredFraction, to: newFraction, MoveParts, Maths.Lerp);
            movement.OnEnd = DeactivateHiddenParts;
        }
        else
        {
            MoveParts(newFraction);
            DeactivateHiddenParts();
        }
    }

    /// <summary>Places all parts for the given value of <see cref="coveredFraction"/>.</summary>
    void MoveParts(float newFraction)
    {
        coveredFraction = newFraction;
        foreach (var (element, hiddenOffset) in parts)
        {
            var rect = element.Rect!;
            var offset = hiddenOffset * (1 - coveredFraction) * element.Parent!.Rect!.Size;

            // constant anchors keep the size exactly the same, so that the part needn't be drawn anew in each frame
            rect.AnchorMin = Vector2.Zero;
            rect.AnchorMax = Vector2.One;
            rect.SizeDelta = Vector2.Zero;
            rect.AnchoredPosition = offset;
        }
    }

    /// <summary>Deactivates the parts if they don't cover the screen any more.</summary>
    void DeactivateHiddenParts()
    {
        foreach (var part in parts)
            part.element.SetActive(hasEntered);
    }

    /// <param name="hiddenOffset">Offset of the object while it is hidden, as a fraction of the screen's size.</param>
    public readonly record struct MovingPart(SceneObject element, Vector2 hiddenOffset);
}
