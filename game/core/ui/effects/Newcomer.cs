namespace Vantor.UI;

/// <summary>Guards a button (<see cref="GameButtons.Guarded"/>) that comes up under the pointer, where another one was a moment ago: it grows for a second, and takes taps only then.</summary>
public sealed class Newcomer : Component
{
    const float GrowTime = 1, Smallest = 0.6f, Settles = 0.25f;

    /// <summary>It is another button each time that its page opens.</summary>
    public bool comesWithPage;

    double since = double.NegativeInfinity;
    Vector2 pointer;
    bool isUnderPointer;

    /// <summary>Whether a tap would have been meant for what was here before.</summary>
    public bool IsGrowing => Age < GrowTime && (isUnderPointer || Rect.Contains(pointer));

    /// <summary>Whether a key would have been meant for what was here before: that needs no pointer.</summary>
    public bool IsYoung => Age < GrowTime;

    float Age => (float)(World.Time.UnscaledNow - since);

    /// <summary>From now on the button is another one.</summary>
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
        // the page around it may still be moving
        isUnderPointer |= age < Settles && Rect.Contains(pointer);
        if (!isUnderPointer)
            return;
        isUnderPointer = age < GrowTime;
        Object.LocalScale = new(isUnderPointer ? float.Lerp(Smallest, 1, Ease.BackOut.At(age / GrowTime)) : 1);
    }
}
