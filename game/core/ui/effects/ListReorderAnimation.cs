namespace Vantor.UI;

/// <summary>Slides an item of a list to its new position, for example after another item was added or removed.
/// For half a second, taps on the moved item are ignored, because they may have been meant for the item that was there before.</summary>
public sealed class ListReorderAnimation : Component
{
    public const float SlideSeconds = 0.3f;
    const float BlockedSeconds = 0.5f;

    double startTime = double.NegativeInfinity;
    Vector2 finalPosition;

    /// <summary>Distance from the final position at the start of the slide. It is zero if the item isn't sliding.</summary>
    Vector2 offset;

    float ElapsedSeconds => (float)(World.Time.UnscaledSeconds - startTime);

    /// <summary>Checks whether an item has moved so recently that taps on it must be ignored.</summary>
    public static bool BlocksTapsOn(SceneObject? item) => item?.Get<ListReorderAnimation>() is { } animation && animation.ElapsedSeconds < BlockedSeconds;

    /// <summary>Moves an item to its old position, and lets it slide to the new one from there.</summary>
    /// <param name="startOffset">Vector from the new position to the old one.</param>
    public static void SlideItemFromOffset(SceneObject item, Vector2 startOffset)
    {
        var animation = item.Get<ListReorderAnimation>()
            ?? item.Add<ListReorderAnimation>(static animation => animation.finalPosition = animation.Rect.AnchoredPosition);
        animation.StartSlide(startOffset);
    }

    void StartSlide(Vector2 startOffset)
    {
        // an earlier slide may still be running; its remaining distance is added to the new one
        var remainingOffset = Rect.AnchoredPosition - finalPosition;
        offset = startOffset + remainingOffset;
        startTime = World.Time.UnscaledSeconds;
        Rect.AnchoredPosition = finalPosition + offset;
    }

    protected override void OnStep()
    {
        if (offset == Vector2.Zero)
            return;

        var progress = ElapsedSeconds / SlideSeconds;
        if (progress >= 1)
        {
            EndSlide();
            return;
        }

        var remainingFraction = 1 - Ease.QuadInOut.GetProgress(progress);
        Rect.AnchoredPosition = finalPosition + offset * remainingFraction;
    }

    void EndSlide()
    {
        offset = Vector2.Zero;
        Rect.AnchoredPosition = finalPosition;
    }

    protected override void OnDisabled()
    {
        EndSlide();
        startTime = double.NegativeInfinity;
    }
}
