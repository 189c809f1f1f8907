namespace Engine;

/// <summary>A view that scrolls larger content: by finger, with the mouse wheel, or from code.
/// Released content glides on and stops softly at the ends.</summary>
public sealed class ScrollView : Component, IDraggable, IWheelReceiver
{
    // how far one notch of the mouse wheel scrolls, in units of the canvas
    const float UnitsPerWheelNotch = 90;

    // the fraction of its speed that gliding content loses in each step
    const float Friction = 0.072f;
    const float EndSoftness = 0.1f;

    Vector2 speed, springSpeed;
    bool isDragged;

    /// <summary>The rectangle that is moved when the view scrolls. Its size determines how far the view can scroll.</summary>
    public AnchoredRect Content { get; set; } = null!;

    public bool ScrollsHorizontally { get; set; }
    public bool ScrollsVertically { get; set; } = true;

    /// <summary>A bar that shows the position of the content. It is hidden while all of the content is visible.</summary>
    public Scrollbar? Scrollbar { get; set; }

    /// <summary>Called when the content has moved.</summary>
    public CallbackList Scrolled { get; } = new();

    /// <summary>How much larger the content is than the view.</summary>
    Vector2 HiddenSize => Vector2.Max(Vector2.Zero, Content.Size - Rect.Size);

    public bool CanScroll => HiddenSize != Vector2.Zero;

    /// <summary>How far the content is scrolled from its upper left corner, in units.</summary>
    public Vector2 ScrollOffset
    {
        get => new(-Content.AnchoredPosition.X, Content.AnchoredPosition.Y);
        set
        {
            var next = new Vector2(-value.X, value.Y);
            if (Content.AnchoredPosition == next)
                return;

            Content.AnchoredPosition = next;
            Scrolled.Invoke();
        }
    }

    /// <summary>The position from 0 to 1 on each axis; (0, 1) shows the upper left corner.</summary>
    public Vector2 ScrollPosition
    {
        get => new(GetFraction(ScrollOffset.X, HiddenSize.X), 1 - GetFraction(ScrollOffset.Y, HiddenSize.Y));
        set => JumpTo(new Vector2(value.X * HiddenSize.X, (1 - value.Y) * HiddenSize.Y));
    }

    static float GetFraction(float part, float all) => all <= 0 ? 0 : part / all;

    void JumpTo(Vector2 offset)
    {
        speed = springSpeed = Vector2.Zero;
        ScrollOffset = Vector2.Clamp(offset, Vector2.Zero, HiddenSize);
    }

    protected internal override void OnCreated()
    {
        // if the view can't scroll in a direction, the content gets the size of the view in that direction
        Content.AnchorMin = new(0, ScrollsVertically ? 1 : 0);
        Content.AnchorMax = new(ScrollsHorizontally ? 0 : 1, 1);
        Content.Pivot = new(0, 1);
        Content.SizeDelta = new(ScrollsHorizontally ? Content.SizeDelta.X : 0, ScrollsVertically ? Content.SizeDelta.Y : 0);
        Content.AnchoredPosition = Vector2.Zero;
        Scrollbar?.PlayerScrolledToFraction = fraction => JumpTo(HiddenSize * fraction);
    }

    void UpdateScrollbar(Scrollbar bar)
    {
        var hidden = HiddenSize;
        var axis = ScrollsVertically ? 1 : 0;
        bar.Object.SetActive(hidden[axis] > 0);
        (bar.ScrolledFraction, bar.VisibleFraction) = (GetFraction(ScrollOffset[axis], hidden[axis]), Rect.Size[axis] / MathF.Max(1, Content.Size[axis]));
    }

    /// <summary>Scrolls just as far as necessary to show a child completely.</summary>
    public void ScrollTo(AnchoredRect child, float margin = 8)
    {
        World.Ui.UpdateLayouts();
        var view = Rect.WorldBounds;
        var seen = child.WorldBounds;
        var scale = MathF.Max(0.001f, Object.WorldScale.X);
        var offset = ScrollOffset;
        offset.X += Needed(seen.Min.X - view.Min.X, seen.Max.X - view.Max.X) / scale;
        offset.Y -= Needed(seen.Min.Y - view.Min.Y, seen.Max.Y - view.Max.Y) / scale;
        JumpTo(offset);

        float Needed(float before, float beyond) => before < margin * scale ? before - margin * scale : MathF.Max(0, beyond + margin * scale);
    }

    bool IDraggable.OnTouched()
    {
        var wasFast = speed.Length() > IDraggable.MaxTapSpeed;
        speed = Vector2.Zero;
        return wasFast;
    }

    bool IDraggable.OnDragBegin(Pointer pointer)
    {
        var movement = Vector2.Abs(pointer.Position - pointer.StartPosition);
        var isMine = ScrollsHorizontally && ScrollsVertically || (movement.Y >= movement.X ? ScrollsVertically : ScrollsHorizontally);
        if (!isMine || !IsActiveAndEnabled)
            return false;

        isDragged = true;
        speed = Vector2.Zero;
        return true;
    }

    void IDraggable.OnDrag(Pointer pointer)
    {
        var movement = ToScrollMovement(pointer.Delta) / Object.WorldScale.X;
        var offset = ScrollOffset;
        var over = offset - Vector2.Clamp(offset, Vector2.Zero, HiddenSize);

        // beyond an end, the content follows the finger more and more slowly
        var grip = new Vector2(1 / (1 + MathF.Abs(over.X) * EndSoftness * 0.3f), 1 / (1 + MathF.Abs(over.Y) * EndSoftness * 0.3f));
        ScrollOffset = offset + movement * grip;
        speed = Vector2.Lerp(speed, movement / GameTime.StepSeconds, 0.4f);
    }

    void IDraggable.OnDragEnd(Pointer pointer) => isDragged = false;

    bool IWheelReceiver.OnWheel(float notches)
    {
        var axis = ScrollsVertically ? 1 : 0;
        // if the view can't scroll further in this direction, the mouse wheel scrolls the page around it instead
        var isAtEnd = notches > 0 ? ScrollOffset[axis] <= 0 : ScrollOffset[axis] >= HiddenSize[axis];
        if (!(ScrollsHorizontally || ScrollsVertically) || isAtEnd)
            return false;

        // with this speed, the content glides as far as one notch should scroll
        speed[axis] -= notches * UnitsPerWheelNotch * Friction / GameTime.StepSeconds;
        return true;
    }

    Vector2 ToScrollMovement(Vector2 movement) => new(ScrollsHorizontally ? -movement.X : 0, ScrollsVertically ? movement.Y : 0);

    protected internal override void OnLateStep()
    {
        if (Scrollbar is { } bar)
            UpdateScrollbar(bar);
        if (isDragged)
            return;

        var offset = ScrollOffset;
        var inside = Vector2.Clamp(offset, Vector2.Zero, HiddenSize);
        if (speed == Vector2.Zero && offset == inside)
            return;

        for (var axis = 0; axis < 2; axis++)
        {
            if (MathF.Abs(offset[axis] - inside[axis]) > 0.01f)
            {
                var pull = springSpeed[axis];
                offset[axis] = Maths.SpringTowards(offset[axis], inside[axis], ref pull, EndSoftness, GameTime.StepSeconds);
                springSpeed[axis] = pull;
                speed[axis] = 0;
                if (MathF.Abs(offset[axis] - inside[axis]) < 0.3f)
                    offset[axis] = inside[axis];
            }
            else
            {
                offset[axis] += speed[axis] * GameTime.StepSeconds;
                speed[axis] *= 1 - Friction;
                if (MathF.Abs(speed[axis]) < 4)
                    speed[axis] = 0;
            }
        }

        ScrollOffset = offset;
    }
}
