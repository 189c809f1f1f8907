namespace Vantor.UI;

/// <summary>Protects a button against accidental taps when it appears under the pointer.
/// For one second it grows and ignores taps. Add it with <see cref="GameButtonFactory.AddTapGuard"/>.</summary>
public sealed class AccidentalTapGuard : Component
{
    const float GrowTime = 1, StartScale = 0.6f, PageMovementSeconds = 0.25f;

    /// <summary>True if the protection restarts each time the page opens.</summary>
    public bool restartsWithPage;

    double startTime = double.NegativeInfinity;
    Vector2 pointer;
    bool isUnderPointer;

    /// <summary>True while taps must be ignored, because the player may have aimed at what was here before.</summary>
    public bool BlocksTaps => Elapsed < GrowTime && (isUnderPointer || Rect.Contains(pointer));

    /// <summary>True while a key press must be ignored. This doesn't depend on where the pointer is.</summary>
    public bool BlocksKeys => Elapsed < GrowTime;

    float Elapsed => (float)(World.Time.UnscaledNow - startTime);

    /// <summary>Restarts the protection. Call it when the button gets another meaning.</summary>
    public void Restart()
    {
        (startTime, pointer, isUnderPointer) = (World.Time.UnscaledNow, World.Input.PointerPosition, false);
        Object.LocalScale = Vector3.One;
    }

    protected override void OnEnabled()
    {
        if (restartsWithPage)
            Restart();
    }

    protected override void OnStep()
    {
        var age = Elapsed;
        if (age > GrowTime && !isUnderPointer)
            return;
        // checks for a moment longer, because the page may still be moving the button under the pointer
        isUnderPointer |= age < PageMovementSeconds && Rect.Contains(pointer);
        if (!isUnderPointer)
            return;
        isUnderPointer = age < GrowTime;
        Object.LocalScale = new(isUnderPointer ? float.Lerp(StartScale, 1, Ease.BackOut.At(age / GrowTime)) : 1);
    }
}
