namespace Vantor.UI;

/// <summary>Protects a button against accidental taps when it appears under the pointer. For one second, the button grows and ignores taps.
/// Add this component with <see cref="ActionButtonFactory.AddAccidentalTapGuard"/>.</summary>
public sealed class AccidentalTapGuard : Component
{
    const float GrowSeconds = 1, StartScale = 0.6f, PageMovementSeconds = 0.25f;

    /// <summary>True if the button is protected against accidental taps each time its page opens.</summary>
    public bool restartsWhenPageOpens;

    double startTime = double.NegativeInfinity;

    /// <summary>The position of the pointer when the protection began.</summary>
    Vector2 pointerPosition;

    /// <summary>True while the button grows, because it has appeared under the pointer.</summary>
    bool isGrowing;

    /// <summary>True while taps on the button must be ignored, because they may have been meant for an object that was there before.</summary>
    public bool IsBlockingTaps => ElapsedSeconds < GrowSeconds && (isGrowing || Rect.Contains(pointerPosition));

    /// <summary>True while key presses must not trigger the button.</summary>
    public bool IsBlockingKeys => ElapsedSeconds < GrowSeconds;

    float ElapsedSeconds => (float)(World.Time.UnscaledSeconds - startTime);

    /// <summary>Restarts the protection against accidental taps. Call it, for example, when the button gets a different function.</summary>
    public void Restart()
    {
        startTime = World.Time.UnscaledSeconds;
        pointerPosition = World.Input.PointerPosition;
        isGrowing = false;
        Object.LocalScale = Vector3.One;
    }

    protected override void OnEnabled()
    {
        if (restartsWhenPageOpens)
            Restart();
    }

    /// <summary>Lets the button grow for one second if it has appeared under the pointer.</summary>
    protected override void OnStep()
    {
        var seconds = ElapsedSeconds;
        if (seconds > GrowSeconds && !isGrowing)
            return;

        // a panel that waits for the camera has no size until it opens
        var isPanelClosed = Rect.WorldBounds.Size.X == 0;
        if (isPanelClosed)
        {
            Restart();
            return;
        }

        // while a page opens, the button moves with it, and may still get under the pointer
        var isPageMoving = seconds < PageMovementSeconds;
        if (isPageMoving && Rect.Contains(pointerPosition))
            isGrowing = true;
        if (!isGrowing)
            return;

        isGrowing = seconds < GrowSeconds;
        var scale = isGrowing ? float.Lerp(StartScale, 1, Ease.BackOut.GetProgress(seconds / GrowSeconds)) : 1;
        Object.LocalScale = new(scale);
    }
}
