namespace Engine;

/// <summary>Calls what is bound to it when it is tapped.</summary>
public sealed class Button : Control, IClickable
{
    public CallbackList Clicked { get; } = new();

    /// <summary>Told when a finger goes down on it, and when that finger is lifted or goes elsewhere.</summary>
    public Action<bool>? Held { get; set; }

    /// <summary>Whether a finger would find its middle: nothing lies over it.</summary>
    public bool IsWithinReach => World.Ui.Pointers.Raycast(Rect.World.Centre)?.GetInParents<Button>() == this;

    protected override void OnPressed(Pointer pointer) => Held?.Invoke(true);

    protected override void OnReleased(Pointer pointer, bool cancelled) => Held?.Invoke(false);

    void IClickable.OnClick(Pointer pointer) => Click();

    /// <summary>Does what a tap does, if the button can be used.</summary>
    public void Click()
    {
        if (CanBeUsed)
            Clicked.Invoke();
    }
}
