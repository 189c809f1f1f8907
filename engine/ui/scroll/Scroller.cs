namespace Engine;

/// <summary>Controls the scroll position of a list, which is counted in items. Touches, the mouse wheel and the scrollbar change it. Another
/// component shows the items at this position.</summary>
public sealed class Scroller : Component, IDraggable, IWheelReceiver
{
    // how far one notch of the mouse wheel scrolls, in units of the canvas
    const float UnitsPerWheelNotch = 90;

    // how quickly the speed of the glide adapts to the speed of the finger in each step, from 0 to 1
    const float SpeedSmoothing = 0.35f;
    const float MinSpeed = 0.01f;

    float position, draggedPosition, speed, springSpeed;
    bool isDragged;

    // the automatic scroll that ScrollTo has started: first and last position, duration and elapsed time
    float from, to, seconds, elapsed;
    Ease ease;
    Action? onArrived;
    bool isScrolling;

    public ScrollDirection ScrollDirection { get; set; }
    public MovementType MovementType { get; set; } = MovementType.Elastic;

    /// <summary>Seconds in which the list springs back about 60 % of the way after it was pulled beyond an end. Smaller values make it faster.</summary>
    public float Elasticity { get; set; } = 0.1f;

    /// <summary>By how many items the list scrolls while a finger moves by the length of the view.</summary>
    public float ScrollSensitivity { get; set; } = 1;

    /// <summary>True if the list glides on after a finger has released it.</summary>
    public bool Inertia { get; set; } = true;

    /// <summary>The fraction of its speed that a gliding list still has after one second.</summary>
    public float DecelerationRate { get; set; } = 0.03f;

    public bool Draggable { get; set; } = true;
    public Scrollbar? Scrollbar { get; set; }

    /// <summary>The visible area of the list; null for the rectangle of this component's object.</summary>
    public AnchoredRect? Viewport { get; set; }

    /// <summary>The number of items. The first one is at position 0, the last one at this number minus 1.</summary>
    public int TotalCount { get; set; }

    /// <summary>Called with the new <see cref="Position"/> each time the list scrolls or its position is set.</summary>
    public Action<float>? ValueChanged { get; set; }

    public float ViewportSize => (Viewport ?? Rect).Size[Axis];

    int Axis => ScrollDirection == ScrollDirection.Horizontal ? 0 : 1;

    float LastItem => Math.Max(0, TotalCount - 1);

    /// <summary>The scroll position of the list, as a number of items from its start. Setting it ends any drag, glide or automatic scroll.</summary>
    public float Position
    {
        get => position;
        set
        {
            isDragged = isScrolling = false;
            speed = springSpeed = 0;
            SetPosition(value);
        }
    }

    /// <summary>Corrects the position after items were added or removed, so that the same items stay in view. A drag or a glide continues.</summary>
    public void CorrectPosition(float next)
    {
        draggedPosition += next - position;
        SetPosition(next);
    }

    void SetPosition(float next)
    {
        position = next;
        Scrollbar?.ScrolledFraction = LastItem > 0 ? position / LastItem : 0;
        ValueChanged?.Invoke(next);
    }

    public void ScrollTo(float target, float durationSeconds, Action? onComplete = null) => ScrollTo(target, durationSeconds, Ease.QuadOut, onComplete);

    public void ScrollTo(float target, float durationSeconds, Ease easing, Action? onComplete = null)
    {
        if (durationSeconds <= 0)
        {
            Position = target;
            onComplete?.Invoke();
            return;
        }

        isDragged = false;
        speed = springSpeed = 0;
        from = position;
        to = target;
        seconds = durationSeconds;
        elapsed = 0;
        ease = easing;
        onArrived = onComplete;
        isScrolling = true;
    }

    protected internal override void OnCreated() => Scrollbar?.PlayerScrolledToFraction = fraction => Position = fraction * LastItem;

    protected internal override void OnDisabled()
    {
        isDragged = isScrolling = false;
        speed = springSpeed = 0;
    }

    bool IDraggable.OnTouched()
    {
        var wasFast = MathF.Abs(ToUnits(speed)) > IDraggable.MaxTapSpeed;
        speed = 0;
        return wasFast;
    }

    bool IDraggable.OnDragBegin(Pointer pointer)
    {
        var movement = Vector2.Abs(pointer.Position - pointer.StartPosition);
        if (!Draggable || movement[Axis] < movement[1 - Axis])
            return false;

        isDragged = true;
        isScrolling = false;
        draggedPosition = position;
        speed = 0;
        return true;
    }

    void IDraggable.OnDrag(Pointer pointer)
    {
        if (!isDragged)
            return;

        var travel = pointer.Delta[Axis] / Object.WorldScale[Axis] * (Axis == 0 ? -1 : 1);
        var step = ToItems(travel);
        draggedPosition += step;
        speed = Maths.Lerp(speed, step / GameTime.StepSeconds, SpeedSmoothing);
        var next = draggedPosition;
        var over = draggedPosition - Math.Clamp(draggedPosition, 0, LastItem);
        if (over != 0 && MovementType == MovementType.Clamped)
            next = draggedPosition -= over;
        else if (over != 0 && MovementType == MovementType.Elastic)
            next = draggedPosition - over + GetResistedDistance(over);
        if (next != position)
            SetPosition(next);
    }

    /// <summary>Returns how far the items follow a finger beyond an end: less and less, and at most by the length of the view.</summary>
    float GetResistedDistance(float distanceBeyondEnd)
    {
        var maxDistance = MathF.Max(0.001f, ScrollSensitivity);
        return MathF.Sign(distanceBeyondEnd) * maxDistance * (1 - 1 / (MathF.Abs(distanceBeyondEnd) * 0.55f / maxDistance + 1));
    }

    void IDraggable.OnDragEnd(Pointer pointer)
    {
        isDragged = false;
        if (!Inertia)
            speed = 0;
    }

    bool IWheelReceiver.OnWheel(float notches)
    {
        // if the list can't scroll further in this direction, the mouse wheel scrolls the page around it instead
        var isAtEnd = MovementType != MovementType.Unrestricted && (notches > 0 ? position <= 0 : position >= LastItem);
        if (!Draggable || isAtEnd)
            return false;

        isScrolling = false;

        // with this speed, the list glides exactly as far as one notch should scroll
        speed -= ToItems(notches * UnitsPerWheelNotch) * -MathF.Log(DecelerationRate);
        return true;
    }

    float ToItems(float units) => ScrollSensitivity * units / MathF.Max(1, ViewportSize);

    protected internal override void OnLateStep()
    {
        if (isScrolling)
            ContinueAutoScroll();
        else if (!isDragged)
            Glide();
    }

    void ContinueAutoScroll()
    {
        elapsed += World.Time.UnscaledDeltaSeconds;
        var progress = Math.Min(1, elapsed / seconds);
        isScrolling = progress < 1;
        SetPosition(isScrolling ? Maths.Lerp(from, to, ease.GetProgress(progress)) : to);
        if (!isScrolling)
            onArrived?.Invoke();
    }

    void Glide()
    {
        var over = MovementType == MovementType.Unrestricted ? 0 : position - Math.Clamp(position, 0, LastItem);
        if (speed == 0 && over == 0)
            return;

        if (over == 0)
        {
            var next = position + speed * GameTime.StepSeconds;
            speed *= MathF.Pow(DecelerationRate, GameTime.StepSeconds);
            if (MathF.Abs(ToUnits(speed)) < MinSpeed * ViewportSize)
                speed = 0;
            SetPosition(MovementType == MovementType.Clamped ? Math.Clamp(next, 0, LastItem) : next);
            return;
        }

        speed = 0;
        var end = position - over;
        var back = MovementType == MovementType.Clamped ? end : Maths.SpringTowards(position, end, ref springSpeed, Elasticity, GameTime.StepSeconds);
        if (MathF.Abs(ToUnits(back - end)) < 0.3f)
        {
            back = end;
            springSpeed = 0;
        }

        SetPosition(back);
    }

    float ToUnits(float items) => items / MathF.Max(0.001f, ScrollSensitivity) * ViewportSize;
}

public enum ScrollDirection
{
    Vertical = 0,
    Horizontal = 1,
}

/// <summary>How a list behaves when it is scrolled beyond its first or last item.</summary>
public enum MovementType
{
    Unrestricted = 0,

    /// <summary>The list can be pulled beyond its end and springs back.</summary>
    Elastic = 1,
    Clamped = 2,
}
