namespace Engine;

/// <summary>Turns fingers, wheel, scrollbar and jumps into a position counted in items. What shows the items listens to it.</summary>
public sealed class Scroller : Component, IDraggable, IWheelable
{
    // units that one notch of the wheel moves
    const float WheelWay = 90;

    // how much of a fast finger's speed counts for the glide, in each step
    const float SpeedFollows = 0.35f;
    const float LeastSpeed = 0.01f;

    float position, grabbed, speed, spring;
    bool isDragged;

    // a scroll that runs by itself
    float from, to, seconds, elapsed;
    Ease ease;
    Action? arrived;
    bool isScrolling;

    public ScrollDirection ScrollDirection { get; set; }
    public MovementType MovementType { get; set; } = MovementType.Elastic;

    /// <summary>Seconds in which it comes back from beyond an end.</summary>
    public float Elasticity { get; set; } = 0.1f;

    /// <summary>How many items pass while a finger moves as far as the view is long.</summary>
    public float ScrollSensitivity { get; set; } = 1;

    /// <summary>Glides on when it is let go.</summary>
    public bool Inertia { get; set; } = true;

    /// <summary>The share of its speed that is left after a second.</summary>
    public float DecelerationRate { get; set; } = 0.03f;

    public bool Draggable { get; set; } = true;
    public Scrollbar? Scrollbar { get; set; }

    /// <summary>The seen area: its own rectangle unless the layout names another.</summary>
    public Rect? Viewport { get; set; }

    /// <summary>How many items there are; the last one stands at this number less one.</summary>
    public int TotalCount { get; set; }

    /// <summary>Told the position each time it is set or has moved.</summary>
    public Action<float>? ValueChanged { get; set; }

    public float ViewportSize => (Viewport ?? Rect).Size[Axis];

    int Axis => ScrollDirection == ScrollDirection.Horizontal ? 0 : 1;

    float LastItem => Math.Max(0, TotalCount - 1);

    /// <summary>Setting it ends whatever moves it.</summary>
    public float Position
    {
        get => position;
        set
        {
            isDragged = isScrolling = false;
            speed = spring = 0;
            Report(value);
        }
    }

    /// <summary>The same place has another number since items have come or gone: a finger or a glide that moves it goes on.</summary>
    public void Renumber(float next)
    {
        grabbed += next - position;
        Report(next);
    }

    void Report(float next)
    {
        position = next;
        Scrollbar?.Value = LastItem > 0 ? position / LastItem : 0;
        ValueChanged?.Invoke(next);
    }

    public void ScrollTo(float target, float duration, Action? onComplete = null) => ScrollTo(target, duration, Ease.QuadOut, onComplete);

    public void ScrollTo(float target, float duration, Ease easing, Action? onComplete = null)
    {
        if (duration <= 0)
        {
            Position = target;
            onComplete?.Invoke();
            return;
        }
        isDragged = false;
        speed = spring = 0;
        (from, to, seconds, elapsed, ease, arrived, isScrolling) = (position, target, duration, 0, easing, onComplete, true);
    }

    protected internal override void OnCreated() => Scrollbar?.Moved = share => Position = share * LastItem;

    protected internal override void OnDisabled()
    {
        isDragged = isScrolling = false;
        speed = spring = 0;
    }

    bool IDraggable.OnTouched()
    {
        var wasFast = MathF.Abs(ToUnits(speed)) > IDraggable.TooFastToAim;
        speed = 0;
        return wasFast;
    }

    bool IDraggable.OnDragBegin(Pointer pointer)
    {
        var way = Vector2.Abs(pointer.Position - pointer.Start);
        if (!Draggable || way[Axis] < way[1 - Axis])
            return false;
        (isDragged, isScrolling, grabbed, speed) = (true, false, position, 0);
        return true;
    }

    void IDraggable.OnDrag(Pointer pointer)
    {
        if (!isDragged)
            return;
        var travel = pointer.Delta[Axis] / Object.WorldScale[Axis] * (Axis == 0 ? -1 : 1);
        var step = ToItems(travel);
        grabbed += step;
        speed = Maths.Lerp(speed, step / GameTime.StepLength, SpeedFollows);
        var next = grabbed;
        var over = grabbed - Math.Clamp(grabbed, 0, LastItem);
        if (over != 0 && MovementType == MovementType.Clamped)
            next = grabbed -= over;
        else if (over != 0 && MovementType == MovementType.Elastic)
            next = grabbed - over + Resist(over);
        if (next != position)
            Report(next);
    }

    /// <summary>Beyond an end the items follow ever more slowly, one view's length at most.</summary>
    float Resist(float over)
    {
        var most = MathF.Max(0.001f, ScrollSensitivity);
        return MathF.Sign(over) * most * (1 - 1 / (MathF.Abs(over) * 0.55f / most + 1));
    }

    void IDraggable.OnDragEnd(Pointer pointer)
    {
        isDragged = false;
        if (!Inertia)
            speed = 0;
    }

    bool IWheelable.OnWheel(float notches)
    {
        // at its end it leaves the wheel to the page around it
        var isAtEnd = MovementType != MovementType.Unrestricted && (notches > 0 ? position <= 0 : position >= LastItem);
        if (!Draggable || isAtEnd)
            return false;
        isScrolling = false;
        // the glide covers the whole way of the notch
        speed -= ToItems(notches * WheelWay) * -MathF.Log(DecelerationRate);
        return true;
    }

    float ToItems(float units) => ScrollSensitivity * units / MathF.Max(1, ViewportSize);

    protected internal override void OnLateStep()
    {
        if (isScrolling)
            RunOn();
        else if (!isDragged)
            Glide();
    }

    void RunOn()
    {
        elapsed += World.Time.UnscaledDelta;
        var share = Math.Min(1, elapsed / seconds);
        isScrolling = share < 1;
        Report(isScrolling ? Maths.Lerp(from, to, ease.At(share)) : to);
        if (!isScrolling)
            arrived?.Invoke();
    }

    void Glide()
    {
        var over = MovementType == MovementType.Unrestricted ? 0 : position - Math.Clamp(position, 0, LastItem);
        if (speed == 0 && over == 0)
            return;
        if (over == 0)
        {
            var next = position + speed * GameTime.StepLength;
            speed *= MathF.Pow(DecelerationRate, GameTime.StepLength);
            if (MathF.Abs(ToUnits(speed)) < LeastSpeed * ViewportSize)
                speed = 0;
            Report(MovementType == MovementType.Clamped ? Math.Clamp(next, 0, LastItem) : next);
            return;
        }
        speed = 0;
        var end = position - over;
        var back = MovementType == MovementType.Clamped ? end : Maths.SmoothDamp(position, end, ref spring, Elasticity, GameTime.StepLength);
        if (MathF.Abs(ToUnits(back - end)) < 0.3f)
            (back, spring) = (end, 0);
        Report(back);
    }

    float ToUnits(float items) => items / MathF.Max(0.001f, ScrollSensitivity) * ViewportSize;
}

public enum ScrollDirection
{
    Vertical = 0,
    Horizontal = 1,
}

/// <summary>What happens at the ends.</summary>
public enum MovementType
{
    Unrestricted = 0,

    /// <summary>It gives way and comes back.</summary>
    Elastic = 1,
    Clamped = 2,
}
