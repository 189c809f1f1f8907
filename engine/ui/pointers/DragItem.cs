namespace Engine;

/// <summary>Can be taken out of its list and dropped elsewhere. In a list that hides some of its items only a mostly upright movement takes it; any other scrolls, until the finger is above the row.</summary>
public sealed class DragItem : Component, IDraggable
{
    // seconds of the way home
    const float ReturnTime = 0.15f;

    /// <summary>Where it came from.</summary>
    readonly record struct Place(SceneObject? Parent, int SiblingIndex, RectPlacement Placement, Vector3 Scale, Vector3 Position);

    Place home;
    SceneObject? target;
    CanvasGroup? group;
    bool blockedRays;

    /// <summary>Lies above everything that the item is carried over.</summary>
    public SceneObject DragParent { get; set; } = null!;

    public bool CanDrag { get; set; } = true;

    /// <summary>Follows any movement, also where a list around it scrolls.</summary>
    public bool IsLoose { get; set; }

    /// <summary>The share of the screen that a finger moves before it is decided who follows it.</summary>
    public float DecidesAfter { get; set; } = 0.05f;

    /// <summary>Degrees from the horizontal at which the item is taken.</summary>
    public float DragAngle { get; set; } = 50;

    public Vector3 DragScale { get; set; } = new(1.3f);
    public bool IsDragged { get; private set; }

    /// <summary>It wasn't let go but taken out of the player's hand: it belongs where it was.</summary>
    public bool IsCancelled { get; private set; }

    /// <summary>Asked when a movement would take it; it stays when the answer is no.</summary>
    public Func<bool>? Takes { get; set; }

    /// <summary>Called when it has left its place.</summary>
    public Action? Taken { get; set; }

    /// <summary>Called when it is let go, with the slot under the finger. Who listens brings it on its way: into the slot,
    /// or home. Without a listener it goes home.</summary>
    public Action<DropSlot?>? Released { get; set; }

    bool IsInList => !IsLoose && (Object.GetInParents<ScrollView>() is { HidesSome: true } || Object.GetInParents<Scroller>() is not null);

    Vector2 WayOf(Pointer pointer) => Vector2.Abs(pointer.Position - pointer.Start) / World.Ui.ScreenSize;

    bool IDraggable.IsUndecided(Pointer pointer) => CanDrag && IsInList && WayOf(pointer).Length() < DecidesAfter;

    bool IDraggable.TakesOver(Pointer pointer) => CanDrag && IsAboveRow(pointer);

    /// <summary>Nobody scrolls a row from there.</summary>
    bool IsAboveRow(Pointer pointer) => Object.GetInParents<ScrollView>() is { Vertical: false } row && pointer.Position.Y > row.Rect.World.Max.Y;

    bool IDraggable.OnDragBegin(Pointer pointer)
    {
        var way = WayOf(pointer);
        if (!CanDrag || (IsInList && MathF.Atan2(way.Y, way.X) * 180 / MathF.PI < DragAngle && !IsAboveRow(pointer)) || Takes?.Invoke() == false)
            return false;
        World.Tweens.Complete(this);
        IsDragged = true;
        home = new(Object.Parent, Object.SiblingIndex, Rect.Placement, Object.LocalScale, Object.Position);
        group ??= Object.Get<CanvasGroup>() ?? Object.Add<CanvasGroup>();
        // the finger feels what lies below
        (blockedRays, group.BlocksRays) = (group.BlocksRays, false);
        var size = Rect.Size;
        Object.SetParent(DragParent);
        (Rect.AnchorMin, Rect.AnchorMax, Rect.SizeDelta) = (new(0.5f), new(0.5f), size);
        Object.LocalScale = DragScale;
        Follow(pointer);
        Taken?.Invoke();
        return true;
    }

    void IDraggable.OnDrag(Pointer pointer) => Follow(pointer);

    void Follow(Pointer pointer) => Object.Position = new(pointer.Position - (new Vector2(0.5f) - Rect.Pivot) * Rect.World.Size, 0);

    internal void Land(DropSlot slot) => target = slot.Object;

    void IDraggable.OnDragEnd(Pointer pointer)
    {
        (IsDragged, IsCancelled) = (false, pointer.IsCancelled);
        var slot = target.OrNone()?.Get<DropSlot>();
        target = null;
        if (Released is null)
            FlyHome();
        else
            Released(slot);
    }

    /// <summary>Puts it into another object, over its whole area.</summary>
    public void PutInto(SceneObject parent)
    {
        Object.SetParent(parent, keepWorld: false);
        Object.LocalScale = Vector3.One;
        Rect.Stretch();
        group?.BlocksRays = blockedRays;
    }

    /// <summary>Puts it back where it was taken, as it was.</summary>
    public void PutHome()
    {
        if (home.Parent.OrNone() is null)
            return;
        Object.SetParent(home.Parent, keepWorld: false);
        Object.SiblingIndex = home.SiblingIndex;
        (Rect.Placement, Object.LocalScale) = (home.Placement, home.Scale);
        group?.BlocksRays = blockedRays;
    }

    /// <summary>Puts it back after a short flight.</summary>
    public void FlyHome()
    {
        new ValueTween<Vector3>(this, () => Object.Position, home.Position, place => Object.Position = place, Vector3.Lerp) { Seconds = ReturnTime, IsUnscaled = true }.OnEnd = PutHome;
    }
}

/// <summary>Takes items that are dropped on it.</summary>
public sealed class DropSlot : Component, IDropTarget
{
    void IDropTarget.OnDrop(Pointer pointer) => pointer.Dragged?.Get<DragItem>()?.Land(this);
}
