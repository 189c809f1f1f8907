namespace Engine;

/// <summary>Base class for parts of the interface that the player can operate, such as buttons. Tracks whether the control is pressed and whether it
/// can be used.</summary>
public abstract class Control : Component, IPressable, IHoverable
{
    bool interactable = true;
    ControlState state;
    bool isHovered, isPressed;

    /// <summary>False if the control doesn't react. It is still visible then.</summary>
    public bool IsInteractable
    {
        get => interactable;
        set
        {
            interactable = value;
            UpdateState();
        }
    }

    /// <summary>True if the control reacts to the player now: it is switched on, and so are the controls of all groups above it.</summary>
    public bool IsInteractableInHierarchy => interactable && IsActiveAndEnabled && UiInput.IsInteractable(Object);

    public ControlState State => state;

    /// <summary>Called when the state or anything else that the control shows has changed, so that it can look different.</summary>
    public Action<ControlState>? StateChanged { get; set; }

    void IPressable.OnPress(Pointer pointer)
    {
        isPressed = IsInteractableInHierarchy;
        UpdateState();
        if (isPressed)
            HandlePress(pointer);
    }

    void IPressable.OnRelease(Pointer pointer, bool cancelled)
    {
        if (isPressed)
            HandleRelease(pointer, cancelled);
        isPressed = false;
        UpdateState();
    }

    void IHoverable.OnHover(bool isOver)
    {
        isHovered = isOver;
        UpdateState();
    }

    protected virtual void HandlePress(Pointer pointer) { }

    protected virtual void HandleRelease(Pointer pointer, bool cancelled) { }

    protected internal override void OnEnabled() => UpdateAppearance();

    protected internal override void OnDisabled() => isPressed = isHovered = false;

    void UpdateState()
    {
        if (DetermineState() != state)
            UpdateAppearance();
    }

    /// <summary>Updates the state, and calls <see cref="StateChanged"/> even if the state is the same as before. Controls call this when something else changes
    /// that they show, such as the position of a switch.</summary>
    protected void UpdateAppearance()
    {
        state = DetermineState();
        StateChanged?.Invoke(state);
    }

    ControlState DetermineState()
    {
        if (!interactable)
            return ControlState.Disabled;
        if (isPressed)
            return ControlState.Pressed;

        return isHovered ? ControlState.Hovered : ControlState.Normal;
    }
}

public enum ControlState
{
    Normal,
    Hovered,
    Pressed,
    Disabled,
}
