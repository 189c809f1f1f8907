namespace Engine;

/// <summary>A bar that shows which part of long content is visible. The player can drag its handle to scroll.</summary>
public sealed class Scrollbar : Control, IDraggable
{
    // the smallest length of the handle, as a fraction of the scrollbar's length
    const float MinHandleFraction = 0.06f;

    float scrolledFraction, visibleFraction = 1;

    // where the finger holds the handle: the distance from the handle's left or upper end, as a fraction of the scrollbar's length
    float grabbedFraction;

    // the size of the scrollbar when the handle was last placed
    Vector2 knownSize;

    /// <summary>The handle, which shows which part of the scrolled content is visible. It must be a child of the scrollbar.</summary>
    public AnchoredRect Handle { get; set; } = null!;

    public bool IsHorizontal { get; set; }

    /// <summary>Called with the new position when the player moves the handle, but not when code does.</summary>
    public Action<float>? PlayerScrolledToFraction { get; set; }

    /// <summary>The position of the visible part, from 0 (left or top) to 1.</summary>
    public float ScrolledFraction
    {
        get => scrolledFraction;
        set => SetVisiblePart(value, visibleFraction);
    }

    /// <summary>The size of the visible part, as a fraction of the whole content.</summary>
    public float VisibleFraction
    {
        get => visibleFraction;
        set => SetVisiblePart(scrolledFraction, value);
    }

    /// <summary>The length of the handle, as a fraction of the scrollbar's length.</summary>
    float HandleFraction => MathF.Max(visibleFraction, MinHandleFraction);

    void SetVisiblePart(float newScrolledFraction, float newVisibleFraction)
    {
        newScrolledFraction = Math.Clamp(newScrolledFraction, 0, 1);
        newVisibleFraction = Math.Clamp(newVisibleFraction, 0, 1);
        if (newScrolledFraction == scrolledFraction && newVisibleFraction == visibleFraction)
            return;

        scrolledFraction = newScrolledFraction;
        visibleFraction = newVisibleFraction;
        PlaceHandle();
    }

    protected internal override void OnEnabled()
    {
        base.OnEnabled();
        PlaceHandle();
    }

    /// <summary>Moves and resizes the scrollbar's handle, so that it shows which part of the scrolled content is visible.</summary>
    void PlaceHandle()
    {
        knownSize = Rect.Size;
        var barLength = IsHorizontal ? knownSize.X : knownSize.Y;
        var handleLength = HandleFraction * barLength;
        var distanceFromStart = scrolledFraction * (barLength - handleLength);

        if (IsHorizontal)
        {
            // measured from the left end, and as high as the scrollbar
            Handle.Pivot = Handle.AnchorMin = new(0, 0);
            Handle.AnchorMax = new(0, 1);
            Handle.SizeDelta = new(handleLength, 0);
            Handle.AnchoredPosition = new(distanceFromStart, 0);
        }
        else
        {
            // measured from the upper end, and as wide as the scrollbar
            Handle.Pivot = Handle.AnchorMin = new(0, 1);
            Handle.AnchorMax = new(1, 1);
            Handle.SizeDelta = new(0, handleLength);
            Handle.AnchoredPosition = new(0, -distanceFromStart);
        }
    }

    protected internal override void OnLateStep()
    {
        if (Rect.Size != knownSize)
            PlaceHandle();
    }

    /// <summary>Returns the position of a finger on the scrollbar: 0 at the left or upper end, 1 at the other one. A finger beyond the ends is below 0 or
    /// above 1.</summary>
    float GetFractionAt(Pointer pointer)
    {
        var area = Rect.WorldBounds;
        if (IsHorizontal)
            return (pointer.Position.X - area.Min.X) / MathF.Max(1, area.Width);
        return (area.Max.Y - pointer.Position.Y) / MathF.Max(1, area.Height);
    }

    protected override void HandlePress(Pointer pointer)
    {
        var handleStart = scrolledFraction * (1 - HandleFraction);
        var handleEnd = handleStart + HandleFraction;
        var pressedFraction = GetFractionAt(pointer);

        // if the finger isn't on the handle, the middle of the handle jumps to the finger
        var isOnHandle = pressedFraction >= handleStart && pressedFraction <= handleEnd;
        grabbedFraction = isOnHandle ? pressedFraction - handleStart : HandleFraction / 2;
        FollowPointer(pointer);
    }

    /// <summary>Moves the handle with the finger, and reports the new position.</summary>
    void FollowPointer(Pointer pointer)
    {
        var before = scrolledFraction;
        var handleStart = GetFractionAt(pointer) - grabbedFraction;
        var maxHandleStart = MathF.Max(0.001f, 1 - HandleFraction); // never 0, because the next line divides by it
        ScrolledFraction = handleStart / maxHandleStart;
        if (scrolledFraction != before)
            PlayerScrolledToFraction?.Invoke(scrolledFraction);
    }

    bool IDraggable.OnDragBegin(Pointer pointer) => IsInteractableInHierarchy;

    void IDraggable.OnDrag(Pointer pointer) => FollowPointer(pointer);

    void IDraggable.OnDragEnd(Pointer pointer) { }
}
