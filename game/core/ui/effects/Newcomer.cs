namespace Vantor.UI;

/// <summary>Protects a button against accidental taps when it appears under the pointer. For one second it grows and takes no taps. Add it with
/// <see cref="GameButtons.Guarded"/>.</summary>
public sealed class Newcomer : Component
{
    const float GrowTime = 1, Smallest = 0.6f, Settles = 0.25f;

    /// <summary>Restarts the protection each time the page opens.</summary>
    public bool comesWithPage;

    double since = double.NegativeInfinity;
    Vector2 pointer;
    bool isUnderPointer;

    /// <summary>True while a tap must be ignored, because it was meant for what was here before.</summary>
    public bool IsGrowing => Age < GrowTime && (isUnderPointer || Rect.Contains(pointer));

    /// <summary>True while a key press must be ignored. This doesn't depend on where the pointer is.</summary>
    public bool IsYoung => Age < GrowTime;

    float Age => (float)(World.Time.UnscaledNow - since);

    /// <summary>Restarts the protection. Call it when the button gets another meaning.</summary>
    public void Arrive()
    {
        (since, pointer, isUnderPointer) = (World.Time.UnscaledNow, World.Input.Pointer, false);
        Object.LocalScale = Vector3.One;
    }

    protected override void OnEnabled()
    {
        if (comesWithPage)
            Arrive();
    }

    protected override void OnStep()
    {
        var age = Age;
        if (age > GrowTime && !isUnderPointer)
            return;
        // checks for a moment longer, because the page may still be moving the button under the pointer
        isUnderPointer |= age < Settles && Rect.Contains(pointer);
        if (!isUnderPointer)
            return;
        isUnderPointer = age < GrowTime;
        Object.LocalScale = new(isUnderPointer ? float.Lerp(Smallest, 1, Ease.BackOut.At(age / GrowTime)) : 1);
    }
}
