namespace Engine;

/// <summary>A control that calls the methods in <see cref="Clicked"/> when it is tapped.</summary>
public sealed class Button : Control, IClickable
{
    public CallbackList Clicked { get; } = new();

    /// <summary>Called with true when a finger presses the button, and with false when it is lifted or begins to drag something.</summary>
    public Action<bool>? PressChanged { get; set; }

    /// <summary>True if a tap on the middle of the button would reach it, because nothing covers it there.</summary>
    public bool CanBeTapped
    {
        get
        {
            var topmostElement = World.Ui.Input.FindElementAt(Rect.WorldBounds.Centre);
            return topmostElement?.GetInParents<Button>() == this;
        }
    }

    protected override void HandlePress(Pointer pointer) => PressChanged?.Invoke(true);

    protected override void HandleRelease(Pointer pointer, bool cancelled) => PressChanged?.Invoke(false);

    void IClickable.OnClick(Pointer pointer) => Click();

    /// <summary>Does the same as a tap by the player, if the button can be used.</summary>
    public void Click()
    {
        if (IsInteractableInHierarchy)
            Clicked.Invoke();
    }
}
