namespace Engine;

/// <summary>A control with a handle that the player moves to choose a value between two ends.</summary>
public sealed class Slider : Control, IDraggable
{
    float value;

    public float Min { get; set; }
    public float Max { get; set; } = 1;
    public CallbackList<float> Changed { get; } = new();

    /// <summary>An object that moves along the width of the slider, together with the value.</summary>
    public Rect? Handle { get; set; }

    /// <summary>The filled part of the slider, which reaches from the left end to the value.</summary>
    public Rect? Bar { get; set; }

    public float Value
    {
        get => value;
        set
        {
            var next = Maths.Clamp(value, Min, Max);
            if (next == this.value)
                return;
            this.value = next;
            Show();
            Changed.Invoke(next);
        }
    }

    /// <summary>The position of the value between the two ends, from 0 to 1.</summary>
    public float Share => Maths.InverseLerp(Min, Max, value);

    protected internal override void OnEnabled()
    {
        base.OnEnabled();
        Show();
    }

    void Show()
    {
        if (Handle is not null)
            (Handle.AnchorMin, Handle.AnchorMax) = (new(Share, 0.5f), new(Share, 0.5f));
        if (Bar is not null)
            Bar.AnchorMax = new(Share, 1);
    }

    void Follow(Pointer pointer)
    {
        var box = Rect.WorldBounds;
        if (box.Width > 0)
            Value = Maths.Lerp(Min, Max, Math.Clamp((pointer.Position.X - box.Min.X) / box.Width, 0, 1));
    }

    protected override void OnPressed(Pointer pointer) => Follow(pointer);

    bool IDraggable.OnDragBegin(Pointer pointer) => CanBeUsed;

    void IDraggable.OnDrag(Pointer pointer) => Follow(pointer);

    void IDraggable.OnDragEnd(Pointer pointer) { }
}
