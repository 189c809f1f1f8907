namespace Vantor.UI;

/// <summary>Slides an item of a list to its new place after another one was removed. For half a second it takes no taps, because they were meant for the item
/// that was there before.</summary>
public sealed class ListReorderAnimation : Component
{
    const float BlockedSeconds = 0.5f, SlideSeconds = 0.3f;

    double startTime = double.NegativeInfinity;
    Vector2 restPosition, offset;

    float Elapsed => (float)(World.Time.UnscaledNow - startTime);

    /// <summary>Checks whether an item has moved so recently that taps on it must be ignored.</summary>
    public static bool BlocksTaps(SceneObject? item) => item?.Get<ListReorderAnimation>() is { } one && one.Elapsed < BlockedSeconds;

    /// <param name="offset">Vector from the new place to the old one.</param>
    public static void Slide(SceneObject item, Vector2 offset)
    {
        var one = item.Get<ListReorderAnimation>() ?? item.Add<ListReorderAnimation>(static one => one.restPosition = one.Rect.AnchoredPosition);
        // adds the rest of an earlier slide that hasn't ended yet
        var left = one.Rect.AnchoredPosition - one.restPosition;
        (one.startTime, one.offset) = (one.World.Time.UnscaledNow, offset + left);
        one.Rect.AnchoredPosition = one.restPosition + one.offset;
    }

    protected override void OnStep()
    {
        if (offset == Vector2.Zero)
            return;
        var share = Elapsed / SlideSeconds;
        offset = share < 1 ? offset : Vector2.Zero;
        Rect.AnchoredPosition = restPosition + offset * (1 - Ease.QuadOut.At(MathF.Min(1, share)));
    }

    protected override void OnDisabled() => (startTime, offset, Rect.AnchoredPosition) = (double.NegativeInfinity, Vector2.Zero, restPosition);
}
