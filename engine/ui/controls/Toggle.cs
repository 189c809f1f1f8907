namespace Engine;

/// <summary>A switch that a tap turns on or off. In a group, exactly one switch is on.</summary>
public sealed class Toggle : Control, IClickable
{
    bool isOn;

    public CallbackList<bool> Changed { get; } = new();

    /// <summary>The switches of which only one can be on; null if this one is independent.</summary>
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
        if (CanBeUsed && (Group is null || !isOn))
            IsOn = !isOn;
    }
}
