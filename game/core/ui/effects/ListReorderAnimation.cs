namespace Vantor.UI;

/// <summary>Slides an item of a list to its new position, for example after another item was added or removed.
/// For half a second, taps on the moved item are ignored, because they may have been meant for the item that was there before.</summary>
public sealed class ListReorderAnimation : Component
{
    const float BlockedSeconds = 0.5f, SlideSeconds = 0.3f;

    double startTime = double.NegativeInfinity;
    Vector2 finalPosition, offset;

    float ElapsedSeconds => (float)(World.Time.UnscaledSeconds - startTime);

    /// <summary>Checks whether an item has moved so recently that taps on it must be ignored.</summary>
    public static bool BlocksTapsOn(SceneObject? item) => item?.Get<ListReorderAnimation>() is { } animation && animation.ElapsedSeconds < BlockedSeconds;

    /// <param name="startOffset">Vector from the new position to the old one.</param>
    public static void SlideItemFromOffset(SceneObject item, Vector2 startOffset)
    {
        var animation = item.Get<ListReorderAnimation>()
            ?? item.Add<ListReorderAnimation>(static animation => animation.finalPosition = animation.Rect.AnchoredPosition);
        // an earlier slide may still be running; its remaining distance is added to the new one
        var remaining = animation.Rect.AnchoredPosition - animation.finalPosition;
        animation.startTime = animation.World.Time.UnscaledSeconds;
        animation.offset = startOffset + remaining;
        animation.Rect.AnchoredPosition = animation.finalPosition + animation.offset;
    }

    protected override void OnStep()
    {
        if (offset == Vector2.Zero)
            return;

        var progress = ElapsedSeconds / SlideSeconds;
        offset = progress < 1 ? offset : Vector2.Zero;
        Rect.AnchoredPosition = finalPosition + offset * (1 - Ease.QuadOut.GetProgress(MathF.Min(1, progress)));
    }

    protected override void OnDisabled() => (startTime, offset, Rect.AnchoredPosition) = (double.NegativeInfinity, Vector2.Zero, finalPosition);
}
