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
            if (isOn)
                TurnOffOthersInGroup();
            UpdateAppearance();
            Changed.Invoke(value);
        }
    }

    void TurnOffOthersInGroup()
    {
        if (Group is null)
            return;

        foreach (var toggle in Group)
            if (toggle != this)
                toggle.IsOn = false;
    }

    void IClickable.OnClick(Pointer pointer)
    {
        if (!IsInteractableInHierarchy)
            return;

        var isSelectedInGroup = Group is not null && isOn;
        if (!isSelectedInGroup)
            IsOn = !isOn;
    }
}
