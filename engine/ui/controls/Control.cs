namespace Engine;

/// <summary>Base class for parts of the interface that the player can operate, such as buttons. Tracks whether the control is pressed and whether it
/// can be used.</summary>
public abstract class Control : Component, IPressable, IHoverable
{
    bool interactable = true;
    ControlState state;
    bool isOver, isPressed;

    /// <summary>False if the control doesn't react. It is still visible then.</summary>
    public bool Interactable
    {
        get => interactable;
        set
        {
            interactable = value;
            Refresh();
        }
    }

    /// <summary>True if the control reacts now, and no group above it prevents that.</summary>
    public bool CanBeUsed => interactable && IsActiveAndEnabled && UiInput.IsInteractable(Object);

    public ControlState State => state;

    /// <summary>Called when the state changes, so that the control can look different.</summary>
    public Action<ControlState>? StateChanged { get; set; }

    void IPressable.OnPress(Pointer pointer)
    {
        isPressed = CanBeUsed;
        Refresh();
        if (isPressed)
            OnPressed(pointer);
    }

    void IPressable.OnRelease(Pointer pointer, bool cancelled)
    {
        if (isPressed)
            OnReleased(pointer, cancelled);
        isPressed = false;
        Refresh();
    }

    void IHoverable.OnHover(bool over)
    {
        isOver = over;
        Refresh();
    }

    protected virtual void OnPressed(Pointer pointer) { }

    protected virtual void OnReleased(Pointer pointer, bool cancelled) { }

    protected internal override void OnEnabled() => Refresh(force: true);

    protected internal override void OnDisabled() => isPressed = isOver = false;

    protected void Refresh(bool force = false)
    {
        var next = !interactable ? ControlState.Off : isPressed ? ControlState.Pressed : isOver ? ControlState.Over : ControlState.Normal;
        if (next == state && !force)
            return;
        state = next;
        StateChanged?.Invoke(next);
    }
}

public enum ControlState
{
    Normal,
    Over,
    Pressed,
    Off,
}
