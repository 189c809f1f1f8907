namespace Vantor.UI;

/// <summary>Slides an item of a list to its new place after another one was removed. For half a second it takes no taps, because they were meant for the item
/// that was there before.</summary>
public sealed class ClosingUp : Component
{
    const float Seconds = 0.5f, SlideSeconds = 0.3f;

    double began = double.NegativeInfinity;
    Vector2 rest, way;

    float Age => (float)(World.Time.UnscaledNow - began);

    /// <summary>Checks whether an item has moved so recently that taps on it must be ignored.</summary>
    public static bool IsUnderway(SceneObject? item) => item?.Get<ClosingUp>() is { } one && one.Age < Seconds;

    /// <param name="offset">Vector from the new place to the old one.</param>
    public static void Slide(SceneObject item, Vector2 offset)
    {
        var one = item.Get<ClosingUp>() ?? item.Add<ClosingUp>(static one => one.rest = one.Rect.AnchoredPosition);
        // adds the rest of an earlier slide that hasn't ended yet
        var left = one.Rect.AnchoredPosition - one.rest;
        (one.began, one.way) = (one.World.Time.UnscaledNow, offset + left);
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
