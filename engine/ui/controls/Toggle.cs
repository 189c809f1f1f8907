namespace Engine;

/// <summary>A switch that a tap turns on or off. In a group, only one switch can be on, and a tap on it doesn't turn it off.</summary>
public sealed class Toggle : Control, IClickable
{
    bool isOn;

    public CallbackList<bool> Changed { get; } = new();

    /// <summary>All switches of the group that this one belongs to. Only one of them can be on. Null if the switch is independent.</summary>
    public List<Toggle>? Group { get; set; }

    public bool IsOn
    {
        get => isOn;
        set
        {
            if (isOn == value)
                return;

            isOn = value;
            if (value && Group is not null)
                foreach (var other in Group)
                    if (other != this)
                        other.IsOn = false;
            UpdateState(force: true);
            Changed.Invoke(value);
        }
    }

    void IClickable.OnClick(Pointer pointer)
    {
        if (IsInteractableInHierarchy && (Group is null || !isOn))
            IsOn = !isOn;
    }
}
