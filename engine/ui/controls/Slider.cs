namespace Engine;

/// <summary>A control with a handle that the player moves to choose a value between two ends.</summary>
public sealed class Slider : Control, IDraggable
{
    float currentValue;

    public float MinValue { get; set; }
    public float MaxValue { get; set; } = 1;
    public CallbackList<float> ValueChanged { get; } = new();

    /// <summary>An object that moves along the width of the slider, together with the value.</summary>
    public AnchoredRect? Handle { get; set; }

    /// <summary>The filled part of the slider, which reaches from the left end to the value.</summary>
    public AnchoredRect? FilledPart { get; set; }

    public float Value
    {
        get => currentValue;
        set
        {
            var allowedValue = Maths.Clamp(value, MinValue, MaxValue);
            if (allowedValue == currentValue)
                return;

            currentValue = allowedValue;
            ShowValue();
            ValueChanged.Invoke(allowedValue);
        }
    }

    /// <summary>The position of the value between the two ends, from 0 to 1.</summary>
    public float ValueFraction => Maths.InverseLerp(MinValue, MaxValue, currentValue);

    protected internal override void OnEnabled()
    {
        base.OnEnabled();
        ShowValue();
    }

    /// <summary>Moves the handle to the value, and lets the filled part end there.</summary>
    void ShowValue()
    {
        if (Handle is not null)
        {
            Handle.AnchorMin = new(ValueFraction, 0.5f);
            Handle.AnchorMax = new(ValueFraction, 0.5f);
        }

        if (FilledPart is not null)
            FilledPart.AnchorMax = new(ValueFraction, 1);
    }

    /// <summary>Sets the value to the one at the position of the finger.</summary>
    void FollowPointer(Pointer pointer)
    {
        var area = Rect.WorldBounds;
        if (area.Width > 0)
        {
            var fraction = (pointer.Position.X - area.Min.X) / area.Width;
            Value = Maths.Lerp(MinValue, MaxValue, Math.Clamp(fraction, 0, 1));
        }
    }

    protected override void HandlePress(Pointer pointer) => FollowPointer(pointer);

    bool IDraggable.OnDragBegin(Pointer pointer) => IsInteractableInHierarchy;

    void IDraggable.OnDrag(Pointer pointer) => FollowPointer(pointer);

    void IDraggable.OnDragEnd(Pointer pointer) { }
}
