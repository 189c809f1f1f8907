namespace Engine;

/// <summary>Calls what is bound to it when it is tapped.</summary>
public sealed class Button : Control, IClickable
{
    public CallbackList Clicked { get; } = new();

    /// <summary>Whether a finger would find its middle: nothing lies over it.</summary>
    public bool IsWithinReach => World.Ui.Pointers.Raycast(Rect.World.Centre)?.GetInParents<Button>() == this;

    void IClickable.OnClick(Pointer pointer) => Click();

    /// <summary>Does what a tap does, if the button can be used.</summary>
    public void Click()
    {
        if (CanBeUsed)
            Clicked.Invoke();
    }
}
