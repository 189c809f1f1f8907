namespace Vantor.UI;

/// <summary>Protects a button against accidental taps when it appears under the pointer. For one second, the button grows and ignores taps.
/// Add this component with <see cref="ActionButtonFactory.AddAccidentalTapGuard"/>.</summary>
public sealed class AccidentalTapGuard : Component
{
    const float GrowSeconds = 1, StartScale = 0.6f, PageMovementSeconds = 0.25f;

    /// <summary>True if the button is protected against accidental taps each time its page opens.</summary>
    public bool restartsWhenPageOpens;

    double startTime = double.NegativeInfinity;
    Vector2 pointerPosition;
    bool isUnderPointer;

    /// <summary>True while taps on the button must be ignored, because they may have been meant for an object that was there before.</summary>
    public bool IsBlockingTaps => ElapsedSeconds < GrowSeconds && (isUnderPointer || Rect.Contains(pointerPosition));

    /// <summary>True while key presses must not trigger the button.</summary>
    public bool IsBlockingKeys => ElapsedSeconds < GrowSeconds;

    float ElapsedSeconds => (float)(World.Time.UnscaledSeconds - startTime);

    /// <summary>Restarts the protection against accidental taps. Call it, for example, when the button gets a different function.</summary>
    public void Restart()
    {
        startTime = World.Time.UnscaledSeconds;
        pointerPosition = World.Input.PointerPosition;
        isUnderPointer = false;
        Object.LocalScale = Vector3.One;
    }

    protected override void OnEnabled()
    {
        if (restartsWhenPageOpens)
            Restart();
    }

    protected override void OnStep()
    {
        var age = ElapsedSeconds;
        if (age > GrowSeconds && !isUnderPointer)
            return;

        // a page that is opening may move the button under the pointer, so the pointer is checked until this movement has ended
        isUnderPointer |= age < PageMovementSeconds && Rect.Contains(pointerPosition);
        if (!isUnderPointer)
            return;

        isUnderPointer = age < GrowSeconds;
        Object.LocalScale = new(isUnderPointer ? float.Lerp(StartScale, 1, Ease.BackOut.GetProgress(age / GrowSeconds)) : 1);
    }
}
