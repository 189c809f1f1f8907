namespace Engine;

/// <summary>A bar that shows which part of long content is visible. The player can drag its handle to scroll.</summary>
public sealed class Scrollbar : Control, IDraggable
{
    const float MinHandleFraction = 0.06f;

    float scrolledFraction, visibleFraction = 1, grabOffset;
    Vector2 knownTrackSize;

    /// <summary>The handle, which shows which part of the scrolled content is visible. It must be a child of the scrollbar.</summary>
    public AnchoredRect Handle { get; set; } = null!;

    public bool IsHorizontal { get; set; }

    /// <summary>Called with the new position when the player moves the handle, but not when code does.</summary>
    public Action<float>? PlayerScrolledToFraction { get; set; }

    /// <summary>The position of the visible part, from 0 (left or top) to 1.</summary>
    public float ScrolledFraction
    {
        get => scrolledFraction;
        set => SetHandle(value, visibleFraction);
    }

    /// <summary>The size of the visible part, as a fraction of the whole content.</summary>
    public float VisibleFraction
    {
        get => visibleFraction;
        set => SetHandle(scrolledFraction, value);
    }

    void SetHandle(float nextValue, float nextSize)
    {
        nextValue = Math.Clamp(nextValue, 0, 1);
        nextSize = Math.Clamp(nextSize, 0, 1);
        if ((nextValue, nextSize) == (scrolledFraction, visibleFraction))
            return;

        scrolledFraction = nextValue;
        visibleFraction = nextSize;
        MoveHandle();
    }

    protected internal override void OnEnabled()
    {
        base.OnEnabled();
        MoveHandle();
    }

    /// <summary>Moves and resizes the scrollbar's handle, so that it shows which part of the scrolled content is visible.</summary>
    void MoveHandle()
    {
        knownTrackSize = Rect.Size;
        var track = IsHorizontal ? knownTrackSize.X : knownTrackSize.Y;
        var length = MathF.Max(visibleFraction, MinHandleFraction) * track;
        var from = scrolledFraction * (track - length);
        Handle.Pivot = Handle.AnchorMin = new(0, IsHorizontal ? 0 : 1);
        (Handle.AnchorMax, Handle.SizeDelta, Handle.AnchoredPosition) = IsHorizontal
            ? (new Vector2(0, 1), new Vector2(length, 0), new Vector2(from, 0))
            : (new Vector2(1, 1), new Vector2(0, length), new Vector2(0, -from));
    }

    protected internal override void OnLateStep()
    {
        if (Rect.Size != knownTrackSize)
            MoveHandle();
    }

    /// <summary>Returns the position of a finger on the bar, from 0 (left or top) to 1.</summary>
    float GetPositionAt(Pointer pointer)
    {
        var box = Rect.WorldBounds;
        return IsHorizontal ? (pointer.Position.X - box.Min.X) / MathF.Max(1, box.Width) : (box.Max.Y - pointer.Position.Y) / MathF.Max(1, box.Height);
    }

    protected override void HandlePress(Pointer pointer)
    {
        var length = MathF.Max(visibleFraction, MinHandleFraction);
        var from = scrolledFraction * (1 - length);
        var at = GetPositionAt(pointer);

        // if the finger isn't on the handle, the middle of the handle jumps to the finger
        grabOffset = at >= from && at <= from + length ? at - from : length / 2;
        FollowPointer(pointer);
    }

    void FollowPointer(Pointer pointer)
    {
        var before = scrolledFraction;
        ScrolledFraction = (GetPositionAt(pointer) - grabOffset) / MathF.Max(0.001f, 1 - MathF.Max(visibleFraction, MinHandleFraction));
        if (scrolledFraction != before)
            PlayerScrolledToFraction?.Invoke(scrolledFraction);
    }

    bool IDraggable.OnDragBegin(Pointer pointer) => IsInteractableInHierarchy;

    void IDraggable.OnDrag(Pointer pointer) => FollowPointer(pointer);

    void IDraggable.OnDragEnd(Pointer pointer) { }
}
