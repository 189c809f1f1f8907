namespace Engine;

/// <summary>An item that the player can drag out of its list and drop elsewhere. If the list can scroll, a mostly vertical movement drags the item, and any
/// other movement scrolls the list. If the finger then leaves a horizontal list at the top, it drags the item after all.</summary>
public sealed class DraggableElement : Component, IDraggable
{
    // seconds in which a released item flies back to its place
    const float ReturnSeconds = 0.15f;

    OriginalPlace origin;
    SceneObject? target;
    CanvasGroup? group;
    bool caughtTouchesBeforeDrag;

    /// <summary>The parent of the item while it is dragged. It must be drawn above everything over which the item can move.</summary>
    public SceneObject ParentWhileDragged { get; set; } = null!;

    public bool CanDrag { get; set; } = true;

    /// <summary>True if every movement drags the item, even in a list that can scroll.</summary>
    public bool DragsInAnyDirection { get; set; }

    /// <summary>How far a finger must move, as a fraction of the screen, before its direction decides whether the item is dragged or the list
    /// scrolls.</summary>
    public float MinDragScreenFraction { get; set; } = 0.05f;

    /// <summary>The smallest angle at which a movement drags the item instead of scrolling the list, in degrees above the horizontal.</summary>
    public float MinDragDegreesAboveHorizontal { get; set; } = 50;

    public Vector3 DragScale { get; set; } = new(1.3f);

    /// <summary>The point of the item that is under the finger while it is dragged. (0, 0) is its lower left corner, and (1, 1) the upper right one. With a
    /// point outside, the player sees what is under the finger.</summary>
    public Vector2 PointUnderFinger { get; set; } = new(0.5f);
    public bool IsDragged { get; private set; }

    /// <summary>True if the last drag was interrupted, for example by the Escape key. The item must then return to the place from which it was
    /// taken.</summary>
    public bool IsCancelled { get; private set; }

    /// <summary>Called before the item is dragged. If it returns false, the item stays where it is.</summary>
    public Func<bool>? CanBeginDrag { get; set; }

    /// <summary>Called when the item has left its place.</summary>
    public Action? DragBegun { get; set; }

    /// <summary>Called when the item is released, with the slot under the finger, or null. The method must move the item into the
    /// slot, or back to its place. If this isn't set, the item flies back.</summary>
    public Action<DropSlot?>? Released { get; set; }

    /// <summary>True if some movements scroll the list around the item instead of dragging the item.</summary>
    bool CanScrollList
    {
        get
        {
            if (DragsInAnyDirection)
                return false;
            return Object.GetInParents<ScrollView>() is { CanScroll: true } || Object.GetInParents<Scroller>() is not null;
        }
    }

    /// <summary>Returns how far the finger has moved to either side and up or down since the touch began, as fractions of the screen. Both are
    /// positive.</summary>
    Vector2 GetMovedDistances(Pointer pointer) => Vector2.Abs(pointer.Position - pointer.StartPosition) / World.Ui.ScreenSizeInPixels;

    bool IDraggable.IsUndecided(Pointer pointer) => CanDrag && CanScrollList && GetMovedDistances(pointer).Length() < MinDragScreenFraction;

    bool IDraggable.TakesOver(Pointer pointer) => CanDrag && IsAboveRow(pointer);

    /// <summary>Returns true if the finger has left a horizontal list at the top. The finger then drags the item instead of scrolling the list.</summary>
    bool IsAboveRow(Pointer pointer)
    {
        var list = Object.GetInParents<ScrollView>();
        var isRow = list is { ScrollsVertically: false };
        return isRow && pointer.Position.Y > list!.Rect.WorldBounds.Max.Y;
    }

    /// <summary>Returns true if the movement of the finger scrolls the list around the item instead of dragging the item.</summary>
    bool ScrollsList(Pointer pointer)
    {
        if (!CanScrollList || IsAboveRow(pointer))
            return false;

        var movedDistances = GetMovedDistances(pointer);
        var degreesAboveHorizontal = MathF.Atan2(movedDistances.Y, movedDistances.X) * 180 / MathF.PI;
        return degreesAboveHorizontal < MinDragDegreesAboveHorizontal;
    }

    bool IDraggable.OnDragBegin(Pointer pointer)
    {
        if (!CanDrag || ScrollsList(pointer))
            return false;
        if (CanBeginDrag is not null && !CanBeginDrag())
            return false;

        // the item may still fly back from the last drag
        World.Tweens.SkipToEnd(this);
        IsDragged = true;
        origin = new(Object.Parent, Object.SiblingIndex, Rect.Placement, Object.Position);

        // touches pass through the dragged item, so that the slot below it is found
        group ??= Object.Get<CanvasGroup>() ?? Object.Add<CanvasGroup>();
        caughtTouchesBeforeDrag = group.CatchesTouches;
        group.CatchesTouches = false;

        MoveToDragParent();
        FollowPointer(pointer);
        DragBegun?.Invoke();
        return true;
    }

    /// <summary>Moves the item to <see cref="ParentWhileDragged"/>.
    /// The anchors are a single point there, so that the item keeps its size.</summary>
    void MoveToDragParent()
    {
        var size = Rect.Size;
        Object.SetParent(ParentWhileDragged);
        Rect.AnchorMin = new(0.5f);
        Rect.AnchorMax = new(0.5f);
        Rect.SizeDelta = size;
    }

    void IDraggable.OnDrag(Pointer pointer) => FollowPointer(pointer);

    /// <summary>Changes the size of the item, and moves it so that its <see cref="PointUnderFinger"/> is there.</summary>
    void FollowPointer(Pointer pointer)
    {
        // if the item is a button, it changes its own scale when the drag begins, because it is no longer pressed
        Object.LocalScale = DragScale;
        var fromPivotToFinger = (PointUnderFinger - Rect.Pivot) * Rect.WorldBounds.Size;
        Object.Position = new(pointer.Position - fromPivotToFinger, 0);
    }

    internal void SetDropTarget(DropSlot slot) => target = slot.Object;

    void IDraggable.OnDragEnd(Pointer pointer)
    {
        IsDragged = false;
        IsCancelled = pointer.IsCancelled;
        var slot = target.NullIfDestroyed()?.Get<DropSlot>();
        target = null;
        if (Released is null)
            FlyToOrigin();
        else
            Released(slot);
    }

    /// <summary>Moves the item into another object, and gives the item the size of that object.</summary>
    public void MoveInto(SceneObject parent)
    {
        Object.SetParent(parent, keepWorld: false);
        Object.LocalScale = Vector3.One;
        Rect.FillParent();
        group?.CatchesTouches = caughtTouchesBeforeDrag;
    }

    /// <summary>Puts the item back at the place from which it was taken.</summary>
    public void ReturnToOrigin()
    {
        if (origin.Parent.NullIfDestroyed() is null)
            return;

        Object.SetParent(origin.Parent, keepWorld: false);
        Object.SiblingIndex = origin.SiblingIndex;
        Rect.Placement = origin.Placement;
        Object.LocalScale = Vector3.One;
        group?.CatchesTouches = caughtTouchesBeforeDrag;
    }

    /// <summary>Lets the item fly back to the place from which it was taken. It shrinks to its normal size on the way.</summary>
    public void FlyToOrigin()
    {
        AnimateReturn(() => Object.LocalScale, Vector3.One, scale => Object.LocalScale = scale);
        AnimateReturn(() => Object.Position, origin.Position, place => Object.Position = place).OnEnd = ReturnToOrigin;
    }

    ValueTween<Vector3> AnimateReturn(Func<Vector3> getValue, Vector3 endValue, Action<Vector3> setValue) =>
        new(this, getValue, endValue, setValue, Vector3.Lerp) { Seconds = ReturnSeconds, IgnoresTimeScale = true };

    /// <summary>The place from which the item was taken.</summary>
    readonly record struct OriginalPlace(SceneObject? Parent, int SiblingIndex, RectPlacement Placement, Vector3 Position);
}

/// <summary>A place where items can be dropped.</summary>
public sealed class DropSlot : Component, IDropTarget
{
    void IDropTarget.OnDrop(Pointer pointer) => pointer.DraggedObject?.Get<DraggableElement>()?.SetDropTarget(this);
}
