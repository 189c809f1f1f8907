namespace Vantor.UI;

/// <summary>Things of a row close up where one has gone. What is seen of each slides to its new place, and takes no tap until it has been there for a moment: that was meant for what lay there before.</summary>
public sealed class ClosingUp : Component
{
    const float Seconds = 0.5f, SlideSeconds = 0.3f;

    double began = double.NegativeInfinity;
    Vector2 rest, way;

    float Age => (float)(World.Time.UnscaledNow - began);

    /// <summary>Whether a tap on a thing would have been meant for another one.</summary>
    public static bool IsUnderway(SceneObject? seen) => seen?.Get<ClosingUp>() is { } one && one.Age < Seconds;

    /// <param name="way">From its new place to where it lay.</param>
    public static void Slide(SceneObject seen, Vector2 way)
    {
        var one = seen.Get<ClosingUp>() ?? seen.Add<ClosingUp>(static one => one.rest = one.Rect.AnchoredPosition);
        // it may still be on its way from a third place
        var left = one.Rect.AnchoredPosition - one.rest;
        (one.began, one.way) = (one.World.Time.UnscaledNow, way + left);
        one.Rect.AnchoredPosition = one.rest + one.way;
    }

    protected override void OnStep()
    {
        if (way == Vector2.Zero)
            return;
        var share = Age / SlideSeconds;
        way = share < 1 ? way : Vector2.Zero;
        Rect.AnchoredPosition = rest + way * (1 - Ease.QuadOut.At(MathF.Min(1, share)));
    }

    protected override void OnDisabled() => (began, way, Rect.AnchoredPosition) = (double.NegativeInfinity, Vector2.Zero, rest);
}
