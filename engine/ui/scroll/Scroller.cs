namespace Engine;

/// <summary>Controls the scroll position of a list, which is counted in items. Touches, the mouse wheel and the scrollbar change it. Another
/// component shows the items at this position.</summary>
public sealed class Scroller : Component, IDraggable, IWheelReceiver
{
    // how far one notch of the mouse wheel scrolls, in units of the canvas
    const float UnitsPerWheelNotch = 90;

    // how quickly the speed of the glide adapts to the speed of the finger in each step, from 0 to 1
    const float SpeedSmoothing = 0.35f;

    // a gliding list stops when it is slower than this, in lengths of the view per second
    const float MinViewLengthsPerSecond = 0.01f;

    // a list that springs back has arrived when it is closer to its end than this, in units
    const float ArrivalDistance = 0.3f;

    float position;
    bool isDragged;

    // the position that the finger has dragged the list to; beyond an end, the list follows it only partly
    float draggedPosition;

    // the speed of a gliding list, and the speed with which a list springs back from beyond an end, in items per second
    float glideSpeed, springSpeed;

    // true while the list scrolls by itself, because ScrollTo was called; the next fields describe this automatic scroll
    bool isScrolling;
    float autoScrollStart, autoScrollTarget;
    float autoScrollSeconds, elapsedSeconds;
    Ease autoScrollEase;
    Action? onAutoScrollCompleted;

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

    /// <summary>The length of the visible area in the direction of scrolling, in units.</summary>
    public float ViewportSize => (Viewport ?? Rect).Size[Axis];

    /// <summary>The axis of the list, as an index of a <see cref="Vector2"/>: 0 is horizontal, 1 vertical.</summary>
    int Axis => ScrollDirection == ScrollDirection.Horizontal ? 0 : 1;

    /// <summary>The position of the last item, where the list ends.</summary>
    float LastPosition => Math.Max(0, TotalCount - 1);

    /// <summary>The scroll position of the list, as a number of items from its start. Setting it ends any drag, glide or automatic scroll.</summary>
    public float Position
    {
        get => position;
        set
        {
            StopMovement();
            SetPosition(value);
        }
    }

    /// <summary>Corrects the position after items were added or removed, so that the same items stay in view. A drag or a glide continues.</summary>
    public void CorrectPosition(float newPosition)
    {
        draggedPosition += newPosition - position;
        SetPosition(newPosition);
    }

    void SetPosition(float newPosition)
    {
        position = newPosition;
        Scrollbar?.ScrolledFraction = LastPosition > 0 ? position / LastPosition : 0;
        ValueChanged?.Invoke(newPosition);
    }

    void StopMovement()
    {
        isDragged = isScrolling = false;
        glideSpeed = springSpeed = 0;
    }

    /// <summary>Scrolls to a position by itself, until it has arrived there or the player scrolls the list.</summary>
    public void ScrollTo(float target, float durationSeconds, Action? onComplete = null) => ScrollTo(target, durationSeconds, Ease.QuadOut, onComplete);

    public void ScrollTo(float target, float durationSeconds, Ease easing, Action? onComplete = null)
    {
        if (durationSeconds <= 0)
        {
            Position = target;
            onComplete?.Invoke();
            return;
        }

        StopMovement();
        autoScrollStart = position;
        autoScrollTarget = target;
        autoScrollSeconds = durationSeconds;
        elapsedSeconds = 0;
        autoScrollEase = easing;
        onAutoScrollCompleted = onComplete;
        isScrolling = true;
    }

    protected internal override void OnCreated() => Scrollbar?.PlayerScrolledToFraction = fraction => Position = fraction * LastPosition;

    protected internal override void OnDisabled() => StopMovement();

    bool IDraggable.StopGliding()
    {
        var wasTooFastForTap = MathF.Abs(ToUnits(glideSpeed)) > IDraggable.MaxTapSpeed;
        glideSpeed = 0;
        return wasTooFastForTap;
    }

    bool IDraggable.OnDragBegin(Pointer pointer)
    {
        var movement = Vector2.Abs(pointer.Position - pointer.StartPosition);
        var otherAxis = 1 - Axis;
        var movesAcrossList = movement[Axis] < movement[otherAxis];
        if (!Draggable || movesAcrossList)
            return false;

        isDragged = true;
        isScrolling = false;
        draggedPosition = position;
        glideSpeed = 0;
        return true;
    }

    void IDraggable.OnDrag(Pointer pointer)
    {
        if (!isDragged)
            return;

        // the items move with the finger: a finger that moves up or to the left scrolls towards the end of the list
        var movedUnits = pointer.Delta[Axis] / Object.WorldScale[Axis];
        var scrolledUnits = ScrollDirection == ScrollDirection.Horizontal ? -movedUnits : movedUnits;
        var scrolledItems = ToItems(scrolledUnits);
        draggedPosition += scrolledItems;
        glideSpeed = Maths.Lerp(glideSpeed, scrolledItems / GameTime.StepSeconds, SpeedSmoothing);

        var newPosition = draggedPosition;
        var distanceBeyondEnd = GetDistanceBeyondEnd(draggedPosition);
        if (distanceBeyondEnd != 0 && MovementType == MovementType.Clamped)
        {
            draggedPosition -= distanceBeyondEnd;
            newPosition = draggedPosition;
        }
        else if (distanceBeyondEnd != 0 && MovementType == MovementType.Elastic)
            newPosition = draggedPosition - distanceBeyondEnd + GetResistedDistance(distanceBeyondEnd);

        if (newPosition != position)
            SetPosition(newPosition);
    }

    /// <summary>Returns how far a position is before the first item (a negative number) or after the last one (a positive number). Returns 0 between
    /// them.</summary>
    float GetDistanceBeyondEnd(float itemPosition) => itemPosition - Math.Clamp(itemPosition, 0, LastPosition);

    /// <summary>Returns how far the items follow a finger beyond an end: less and less, and at most by the length of the view.</summary>
    float GetResistedDistance(float distanceBeyondEnd)
    {
        var maxDistance = MathF.Max(0.001f, ScrollSensitivity);
        var fractionOfMaxDistance = 1 - 1 / (MathF.Abs(distanceBeyondEnd) * 0.55f / maxDistance + 1);
        return MathF.Sign(distanceBeyondEnd) * maxDistance * fractionOfMaxDistance;
    }

    void IDraggable.OnDragEnd(Pointer pointer)
    {
        isDragged = false;
        if (!Inertia)
            glideSpeed = 0;
    }

    bool IWheelReceiver.OnWheel(float notches)
    {
        if (!Draggable)
            return false;

        // if the list can't scroll further in this direction, the mouse wheel scrolls the page around it instead
        var scrollsTowardsStart = notches > 0;
        var isAtEnd = scrollsTowardsStart ? position <= 0 : position >= LastPosition;
        if (isAtEnd && MovementType != MovementType.Unrestricted)
            return false;

        isScrolling = false;

        // with this speed, the list glides exactly as far as one notch should scroll
        glideSpeed -= ToItems(notches * UnitsPerWheelNotch) * -MathF.Log(DecelerationRate);
        return true;
    }

    /// <summary>Converts a distance from units of the canvas to a number of items.</summary>
    float ToItems(float units) => ScrollSensitivity * units / MathF.Max(1, ViewportSize);

    /// <summary>Converts a distance from a number of items to units of the canvas.</summary>
    float ToUnits(float items) => items / MathF.Max(0.001f, ScrollSensitivity) * ViewportSize;

    protected internal override void OnLateStep()
    {
        if (isScrolling)
            ContinueAutoScroll();
        else if (!isDragged)
            MoveReleasedList();
    }

    void ContinueAutoScroll()
    {
        elapsedSeconds += World.Time.UnscaledDeltaSeconds;
        var progress = Math.Min(1, elapsedSeconds / autoScrollSeconds);
        isScrolling = progress < 1;
        var newPosition = isScrolling ? Maths.Lerp(autoScrollStart, autoScrollTarget, autoScrollEase.GetProgress(progress)) : autoScrollTarget;

        // the listeners of the new position can also end the scroll, or begin another one
        SetPosition(newPosition);
        if (!isScrolling)
            onAutoScrollCompleted?.Invoke();
    }

    /// <summary>Lets the list glide on, or spring back if it is beyond an end.</summary>
    void MoveReleasedList()
    {
        var distanceBeyondEnd = MovementType == MovementType.Unrestricted ? 0 : GetDistanceBeyondEnd(position);
        if (distanceBeyondEnd != 0)
            SpringBack(end: position - distanceBeyondEnd);
        else if (glideSpeed != 0)
            Glide();
    }

    /// <summary>Moves a list that glides between its ends, and slows it down.</summary>
    void Glide()
    {
        var newPosition = position + glideSpeed * GameTime.StepSeconds;
        if (MovementType == MovementType.Clamped)
            newPosition = Math.Clamp(newPosition, 0, LastPosition);

        var remainingSpeedFraction = MathF.Pow(DecelerationRate, GameTime.StepSeconds);
        glideSpeed *= remainingSpeedFraction;
        var unitsPerSecond = MathF.Abs(ToUnits(glideSpeed));
        var minUnitsPerSecond = MinViewLengthsPerSecond * ViewportSize;
        var isAlmostStill = unitsPerSecond < minUnitsPerSecond;
        if (isAlmostStill)
            glideSpeed = 0;

        SetPosition(newPosition);
    }

    /// <summary>Moves a list that is beyond an end closer to this end. A <see cref="MovementType.Clamped"/> list returns there at once.</summary>
    void SpringBack(float end)
    {
        glideSpeed = 0;
        var newPosition = end;
        if (MovementType != MovementType.Clamped)
            newPosition = Maths.SpringTowards(position, end, ref springSpeed, Elasticity, GameTime.StepSeconds);

        var hasArrived = MathF.Abs(ToUnits(newPosition - end)) < ArrivalDistance;
        if (hasArrived)
        {
            newPosition = end;
            springSpeed = 0;
        }

        SetPosition(newPosition);
    }
}

public enum ScrollDirection
{
    Vertical = 0,
    Horizontal = 1,
}

/// <summary>How a list behaves when it is scrolled beyond its first or last item.</summary>
public enum MovementType
{
    /// <summary>The list scrolls on, as if it had no end.</summary>
    Unrestricted = 0,

    /// <summary>The list can be pulled beyond its end and springs back.</summary>
    Elastic = 1,

    /// <summary>The list stops at its end.</summary>
    Clamped = 2,
}
