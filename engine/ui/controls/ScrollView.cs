namespace Engine;

/// <summary>A view that scrolls larger content: by finger, with the mouse wheel, or from code.
/// Released content glides on and stops softly at the ends.</summary>
public sealed class ScrollView : Component, IDraggable, IWheelReceiver
{
    // how far one notch of the mouse wheel scrolls, in units of the canvas
    const float UnitsPerWheelNotch = 90;

    // the fraction of its speed that gliding content loses in each step
    const float Friction = 0.072f;

    // how quickly the speed of the glide adapts to the speed of the finger in each step, from 0 to 1
    const float SpeedSmoothing = 0.4f;

    // gliding content stops when it is slower than this, in units per second
    const float MinGlideSpeed = 4;

    // Seconds in which content that was pulled beyond an end springs back about 60 % of the way. With a larger value, it also follows the finger less there.
    const float Elasticity = 0.1f;

    // content that springs back has arrived when it is closer to the end than this, in units
    const float ArrivalDistance = 0.3f;

    // the speed of gliding content, and the speed with which content springs back from beyond an end, in units per second
    Vector2 glideSpeed, springSpeed;
    bool isDragged;

    /// <summary>The rectangle that is moved when the view scrolls. Its size determines how far the view can scroll.</summary>
    public AnchoredRect Content { get; set; } = null!;

    public bool ScrollsHorizontally { get; set; }
    public bool ScrollsVertically { get; set; } = true;

    /// <summary>A bar that shows the position of the content. It is hidden while all of the content is visible.</summary>
    public Scrollbar? Scrollbar { get; set; }

    /// <summary>Called when the content has moved.</summary>
    public CallbackList Scrolled { get; } = new();

    /// <summary>The scroll offset at which the lower right corner of the content is visible. It is 0 in a direction in which all of the content
    /// fits.</summary>
    Vector2 MaxScrollOffset => Vector2.Max(Vector2.Zero, Content.Size - Rect.Size);

    public bool CanScroll => MaxScrollOffset != Vector2.Zero;

    /// <summary>The axis of the scrollbar and the mouse wheel, as an index of a <see cref="Vector2"/>: 0 is horizontal, 1 vertical.</summary>
    int MainAxis => ScrollsVertically ? 1 : 0;

    /// <summary>How far the content is scrolled to the right and down from its upper left corner, in units.</summary>
    public Vector2 ScrollOffset
    {
        get => new(-Content.AnchoredPosition.X, Content.AnchoredPosition.Y);
        set
        {
            // to show what is further right, the content moves to the left; to show what is further down, it moves up
            var contentPosition = new Vector2(-value.X, value.Y);
            if (Content.AnchoredPosition == contentPosition)
                return;

            Content.AnchoredPosition = contentPosition;
            Scrolled.Invoke();
        }
    }

    /// <summary>The position from 0 to 1 on each axis; (0, 1) shows the upper left corner.</summary>
    public Vector2 ScrollPosition
    {
        get
        {
            var fractionFromLeft = GetScrolledFraction(axis: 0);
            var fractionFromTop = GetScrolledFraction(axis: 1);
            return new Vector2(fractionFromLeft, 1 - fractionFromTop);
        }
        set
        {
            var fractionFromTop = 1 - value.Y;
            JumpTo(new Vector2(value.X, fractionFromTop) * MaxScrollOffset);
        }
    }

    /// <summary>Returns how far the content is scrolled on an axis, from 0 (left or top) to 1. Returns 0 if all of the content fits.</summary>
    float GetScrolledFraction(int axis)
    {
        var maxOffset = MaxScrollOffset[axis];
        return maxOffset <= 0 ? 0 : ScrollOffset[axis] / maxOffset;
    }

    /// <summary>Returns the nearest offset that isn't beyond an end of the content.</summary>
    Vector2 ClampToEnds(Vector2 offset) => Vector2.Clamp(offset, Vector2.Zero, MaxScrollOffset);

    /// <summary>Ends any movement, and scrolls to an offset at once.</summary>
    void JumpTo(Vector2 offset)
    {
        glideSpeed = springSpeed = Vector2.Zero;
        ScrollOffset = ClampToEnds(offset);
    }

    protected internal override void OnCreated()
    {
        PlaceContent();
        Scrollbar?.PlayerScrolledToFraction = fraction => JumpTo(MaxScrollOffset * fraction);
    }

    /// <summary>Places the content at the upper left corner of the view. In a direction in which the view can't scroll, the content gets the size of the
    /// view.</summary>
    void PlaceContent()
    {
        var upperLeft = new Vector2(0, 1);
        var anchorMin = upperLeft;
        var anchorMax = upperLeft;
        var sizeDelta = Content.SizeDelta;
        if (!ScrollsHorizontally)
        {
            anchorMax.X = 1;
            sizeDelta.X = 0;
        }

        if (!ScrollsVertically)
        {
            anchorMin.Y = 0;
            sizeDelta.Y = 0;
        }

        Content.Placement = new RectPlacement(anchorMin, anchorMax, Pivot: upperLeft, AnchoredPosition: Vector2.Zero, sizeDelta);
    }

    void UpdateScrollbar(Scrollbar bar)
    {
        var axis = MainAxis;
        bar.Object.SetActive(MaxScrollOffset[axis] > 0);
        bar.ScrolledFraction = GetScrolledFraction(axis);
        bar.VisibleFraction = Rect.Size[axis] / MathF.Max(1, Content.Size[axis]);
    }

    /// <summary>Scrolls just as far as necessary to show a child completely.</summary>
    public void ScrollTo(AnchoredRect child, float margin = 8)
    {
        World.Ui.UpdateLayouts(); // otherwise, the child may not have its place yet
        var pixelsPerUnit = MathF.Max(0.001f, Object.WorldScale.X);
        var marginInPixels = margin * pixelsPerUnit;
        var viewArea = Rect.WorldBounds;
        var childArea = child.WorldBounds;

        // how many pixels of the child and its margin are hidden beyond each edge of the view; negative if there is space left
        var hiddenOnLeft = viewArea.Min.X - childArea.Min.X + marginInPixels;
        var hiddenOnRight = childArea.Max.X - viewArea.Max.X + marginInPixels;
        var hiddenBelow = viewArea.Min.Y - childArea.Min.Y + marginInPixels;
        var hiddenAbove = childArea.Max.Y - viewArea.Max.Y + marginInPixels;

        // if the child is too large for the view, its left and its lower edge are shown
        var pixelsToRight = hiddenOnLeft > 0 ? -hiddenOnLeft : MathF.Max(0, hiddenOnRight);
        var pixelsDown = hiddenBelow > 0 ? hiddenBelow : -MathF.Max(0, hiddenAbove);
        JumpTo(ScrollOffset + new Vector2(pixelsToRight / pixelsPerUnit, pixelsDown / pixelsPerUnit));
    }

    bool IDraggable.StopGliding()
    {
        var wasTooFastForTap = glideSpeed.Length() > IDraggable.MaxTapSpeed;
        glideSpeed = Vector2.Zero;
        return wasTooFastForTap;
    }

    bool IDraggable.OnDragBegin(Pointer pointer)
    {
        var movement = Vector2.Abs(pointer.Position - pointer.StartPosition);
        var isVertical = movement.Y >= movement.X;
        var scrollsInThisDirection = isVertical ? ScrollsVertically : ScrollsHorizontally;
        if (!scrollsInThisDirection || !IsActiveAndEnabled)
            return false;

        isDragged = true;
        glideSpeed = Vector2.Zero;
        return true;
    }

    void IDraggable.OnDrag(Pointer pointer)
    {
        // the content moves with the finger: a finger that moves to the left scrolls to the right, and one that moves up scrolls down
        var scrolledPixels = new Vector2(-pointer.Delta.X, pointer.Delta.Y);
        if (!ScrollsHorizontally)
            scrolledPixels.X = 0;
        if (!ScrollsVertically)
            scrolledPixels.Y = 0;
        var movement = scrolledPixels / Object.WorldScale.X;

        var offset = ScrollOffset;
        var distanceBeyondEnd = offset - ClampToEnds(offset);
        var followedFraction = new Vector2(GetFollowedFraction(distanceBeyondEnd.X), GetFollowedFraction(distanceBeyondEnd.Y));
        ScrollOffset = offset + movement * followedFraction;

        var fingerSpeed = movement / GameTime.StepSeconds;
        glideSpeed = Vector2.Lerp(glideSpeed, fingerSpeed, SpeedSmoothing);
    }

    /// <summary>Returns which part of a finger's movement the content follows: all of it between the ends, and less and less beyond them.</summary>
    static float GetFollowedFraction(float distanceBeyondEnd) => 1 / (1 + MathF.Abs(distanceBeyondEnd) * Elasticity * 0.3f);

    void IDraggable.OnDragEnd(Pointer pointer) => isDragged = false;

    bool IWheelReceiver.OnWheel(float notches)
    {
        if (!ScrollsHorizontally && !ScrollsVertically)
            return false;

        // if the view can't scroll further in this direction, the mouse wheel scrolls the page around it instead
        var axis = MainAxis;
        var scrollsTowardsStart = notches > 0;
        var isAtEnd = scrollsTowardsStart ? ScrollOffset[axis] <= 0 : ScrollOffset[axis] >= MaxScrollOffset[axis];
        if (isAtEnd)
            return false;

        // with this speed, the content glides as far as one notch should scroll
        glideSpeed[axis] -= notches * UnitsPerWheelNotch * Friction / GameTime.StepSeconds;
        return true;
    }

    protected internal override void OnLateStep()
    {
        if (Scrollbar is not null)
            UpdateScrollbar(Scrollbar);
        if (!isDragged)
            MoveReleasedContent();
    }

    /// <summary>Lets the content glide on, or spring back if it is beyond an end.</summary>
    void MoveReleasedContent()
    {
        var offset = ScrollOffset;
        var offsetWithinEnds = ClampToEnds(offset);
        if (glideSpeed == Vector2.Zero && offset == offsetWithinEnds)
            return;

        for (var axis = 0; axis < 2; axis++)
        {
            var isBeyondEnd = MathF.Abs(offset[axis] - offsetWithinEnds[axis]) > 0.01f;
            offset[axis] = isBeyondEnd ? SpringBack(axis, offset[axis], offsetWithinEnds[axis]) : Glide(axis, offset[axis]);
        }

        ScrollOffset = offset;
    }

    /// <summary>Returns the next offset of content that springs back to an end.</summary>
    float SpringBack(int axis, float offset, float end)
    {
        glideSpeed[axis] = 0;
        var speed = springSpeed[axis];
        var nextOffset = Maths.SpringTowards(offset, end, ref speed, Elasticity, GameTime.StepSeconds);
        springSpeed[axis] = speed;

        var hasArrived = MathF.Abs(nextOffset - end) < ArrivalDistance;
        return hasArrived ? end : nextOffset;
    }

    /// <summary>Returns the next offset of gliding content, and slows it down.</summary>
    float Glide(int axis, float offset)
    {
        var nextOffset = offset + glideSpeed[axis] * GameTime.StepSeconds;
        glideSpeed[axis] *= 1 - Friction;
        if (MathF.Abs(glideSpeed[axis]) < MinGlideSpeed)
            glideSpeed[axis] = 0;
        return nextOffset;
    }
}
