namespace Engine;

/// <summary>Is on or off; a tap changes it. In a group exactly one is on.</summary>
public sealed class Toggle : Control, IClickable
{
    bool isOn;

    public CallbackList<bool> Changed { get; } = new();

    /// <summary>The toggles of which only one can be on.</summary>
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
            Refresh(force: true);
            Changed.Invoke(value);
        }
    }

    void IClickable.OnClick(Pointer pointer)
    {
        if (CanBeUsed && (Group is null || !isOn))
            IsOn = !isOn;
    }
}
