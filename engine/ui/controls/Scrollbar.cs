namespace Engine;

/// <summary>A bar that shows which part of long content is visible. The player can drag its handle to scroll.</summary>
public sealed class Scrollbar : Control, IDraggable
{
    const float MinSize = 0.06f;

    float place, size = 1, grip;
    Vector2 seenTrack;

    /// <summary>The handle, which stands for the visible part. It must be a child of the bar.</summary>
    public Rect Handle { get; set; } = null!;

    public bool IsHorizontal { get; set; }

    /// <summary>Called with the new position when the player moves the handle, but not when code does.</summary>
    public Action<float>? Moved { get; set; }

    /// <summary>The position of the visible part, from 0 (left or top) to 1.</summary>
    public float Value
    {
        get => place;
        set => Show(value, size);
    }

    /// <summary>The size of the visible part, as a fraction of the whole content.</summary>
    public float Size
    {
        get => size;
        set => Show(place, value);
    }

    void Show(float nextValue, float nextSize)
    {
        nextValue = Math.Clamp(nextValue, 0, 1);
        nextSize = Math.Clamp(nextSize, 0, 1);
        if ((nextValue, nextSize) == (place, size))
            return;
        (place, size) = (nextValue, nextSize);
        Place();
    }

    protected internal override void OnEnabled()
    {
        base.OnEnabled();
        Place();
    }

    /// <summary>Moves the handle to the place of the visible part, and gives it the corresponding size.</summary>
    void Place()
    {
        seenTrack = Rect.Size;
        var track = IsHorizontal ? seenTrack.X : seenTrack.Y;
        var length = MathF.Max(size, MinSize) * track;
        var from = place * (track - length);
        Handle.Pivot = Handle.AnchorMin = new(0, IsHorizontal ? 0 : 1);
        (Handle.AnchorMax, Handle.SizeDelta, Handle.AnchoredPosition) = IsHorizontal
            ? (new Vector2(0, 1), new Vector2(length, 0), new Vector2(from, 0))
            : (new Vector2(1, 1), new Vector2(0, length), new Vector2(0, -from));
    }

    protected internal override void OnLateStep()
    {
        if (Rect.Size != seenTrack)
            Place();
    }

    /// <summary>Returns the position of a finger on the bar, from 0 (left or top) to 1.</summary>
    float ShareAt(Pointer pointer)
    {
        var box = Rect.WorldBounds;
        return IsHorizontal ? (pointer.Position.X - box.Min.X) / MathF.Max(1, box.Width) : (box.Max.Y - pointer.Position.Y) / MathF.Max(1, box.Height);
    }

    protected override void OnPressed(Pointer pointer)
    {
        var length = MathF.Max(size, MinSize);
        var from = place * (1 - length);
        var at = ShareAt(pointer);
        // after a tap beside the handle, its middle moves to the finger
        grip = at >= from && at <= from + length ? at - from : length / 2;
        Follow(pointer);
    }

    void Follow(Pointer pointer)
    {
        var before = place;
        Value = (ShareAt(pointer) - grip) / MathF.Max(0.001f, 1 - MathF.Max(size, MinSize));
        if (place != before)
            Moved?.Invoke(place);
    }

    bool IDraggable.OnDragBegin(Pointer pointer) => CanBeUsed;

    void IDraggable.OnDrag(Pointer pointer) => Follow(pointer);

    void IDraggable.OnDragEnd(Pointer pointer) { }
}
