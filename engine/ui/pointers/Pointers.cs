namespace Engine;

/// <summary>Brings touches to the elements of the interface.</summary>
public sealed class Pointers
{
    /// <summary>Seconds after which a press counts as held.</summary>
    public const float HoldTime = 0.5f;

    // units that a finger moves before it drags
    const float DragDistance = 9;

    readonly World world;
    readonly List<SceneObject> hits = [];
    readonly Pointer pointer = new();
    SceneObject? pressed, hovered, selected;
    bool mayClick, mayDrag;
    int seenChanges = -1;

    internal Pointers(World world)
    {
        this.world = world;
        world.StepBegins += Read;
    }

    /// <summary>Elements for which this holds are not touched, as if they were not there.</summary>
    public Predicate<SceneObject>? IsBlocked { get; set; }

    /// <summary>The object that hears keys.</summary>
    public SceneObject? Selected
    {
        get => selected.OrNone();
        set
        {
            var before = Selected;
            if (before == value)
                return;
            selected = value;
            before?.Get<ISelectable>()?.OnSelected(false);
            value?.Get<ISelectable>()?.OnSelected(true);
        }
    }

    /// <summary>Whether the finger that is down began on the interface.</summary>
    public bool IsPressed => pointer.Pressed is not null;

    /// <summary>Whether an element of the interface lies under a point of the screen.</summary>
    /// <param name="forTap">Also one that only keeps taps off; drags and the wheel pass it.</param>
    public bool IsOverInterface(Vector2 position, bool forTap = true) => Raycast(position, forTap) is not null;

    /// <summary>The topmost element under a point.</summary>
    public SceneObject? Raycast(Vector2 position, bool forTap = true)
    {
        RaycastAll(position, hits);
        return forTap ? hits.FirstOrDefault() : hits.Find(static hit => hit.Get<TapStop>() is null);
    }

    /// <summary>All elements under a point, the topmost first.</summary>
    public void RaycastAll(Vector2 position, List<SceneObject> into)
    {
        into.Clear();
        var canvases = world.Ui.Canvases;
        for (var index = canvases.Count - 1; index >= 0; index--)
            Search(canvases[index].Object, position, into);
    }

    void Search(SceneObject at, Vector2 position, List<SceneObject> into)
    {
        if (!at.ActiveSelf || at.Rect is not { } rect)
            return;
        Graphic? target = null;
        foreach (var component in at.ComponentList)
            switch (component)
            {
                case CanvasGroup { Enabled: true, BlocksRays: false }:
                case Mask { Enabled: true } when !rect.Contains(position):
                    return;
                case Graphic { Enabled: true, RaycastTarget: true } graphic:
                    target = graphic;
                    break;
            }
        for (var index = at.ChildList.Count - 1; index >= 0; index--)
            if (at.ChildList[index].Get<Canvas>() is null)
                Search(at.ChildList[index], position, into);
        if (target is not null && rect.Contains(position) && IsBlocked?.Invoke(at) != true)
            into.Add(at);
    }

    /// <summary>Whether no canvas group above an object switches its controls off.</summary>
    public static bool IsInteractable(SceneObject one)
    {
        for (var at = one; at is not null; at = at.Parent)
            if (at.Get<CanvasGroup>() is { Enabled: true, Interactable: false })
                return false;
        return true;
    }

    void Read()
    {
        var input = world.Input;
        // whoever goes back lets go of what he carries, and puts it nowhere
        if (input.BackPressed && pointer.Dragged.OrNone()?.Get<DragItem>() is not null)
            Release(cancelled: true);
        if (input.Touches.Count == 1)
            Follow(input.Touches[0]);
        else if (pressed is not null || pointer.Dragged is not null)
            Release(cancelled: true);
        if (input.Touches.Count == 0 || input.Wheel != 0)
            Hover(input.Pointer);
        if (input.Wheel != 0)
            Turn(input.Wheel);
        if (input.Pressed.Count > 0 || input.Typed.Length > 0)
            Type(input);
    }

    void Type(Input input)
    {
        if (Selected is not { } writer)
            return;
        writer.Get<IKeyed>()?.OnKeys(input);
        if (input.WasPressed(Platform.Key.Enter))
            writer.Get<IClickable>()?.OnClick(pointer);
        if (input.WasPressed(Platform.Key.Tab))
            SelectBeside(writer, input.IsHeld(Platform.Key.Shift) ? -1 : 1);
    }

    /// <summary>Selects the next object of the same canvas that can be selected, round and round.</summary>
    void SelectBeside(SceneObject from, int way)
    {
        var all = from.GetInParents<Canvas>()!.Object.GetAllInBranch<ISelectable>().ConvertAll(static one => ((Component)one).Object);
        all.RemoveAll(one => one != from && !IsInteractable(one));
        Selected = all[(all.IndexOf(from) + way + all.Count) % all.Count];
    }

    void Hover(Vector2 position)
    {
        // nothing moved and nothing changed: what lies under the mouse is still the same
        if (pointer.Position == position && seenChanges == world.Ui.Changes)
            return;
        (pointer.Position, seenChanges) = (position, world.Ui.Changes);
        pointer.Over = Raycast(position);
        var next = Owner<IHoverable>(pointer.Over);
        if (next == hovered.OrNone())
            return;
        hovered.OrNone()?.Get<IHoverable>()?.OnHover(false);
        hovered = next;
        next?.Get<IHoverable>()?.OnHover(true);
    }

    void Follow(in Touch touch)
    {
        (pointer.Position, pointer.Delta, pointer.Seconds) = (touch.Position, touch.Delta, touch.Seconds);
        switch (touch.State)
        {
            case TouchState.Began:
                Press();
                break;
            case TouchState.Moved or TouchState.Stationary:
                Hold();
                break;
            case TouchState.Ended:
                Release(cancelled: false);
                break;
            case TouchState.Cancelled:
                Release(cancelled: true);
                break;
        }
    }

    void Press()
    {
        pointer.Start = pointer.Position;
        var tapped = Raycast(pointer.Position);
        pointer.Over = pointer.Pressed = Raycast(pointer.Position, forTap: false);
        mayClick = mayDrag = pointer.Pressed is not null;
        if (Owner<ISelectable>(tapped) is var chosen && chosen != Selected)
            Selected = chosen;
        pressed = Owner<IPressable>(tapped) ?? Owner<IClickable>(tapped);
        pressed?.Get<IPressable>()?.OnPress(pointer);
        for (var at = Owner<IDraggable>(pointer.Pressed.OrNone()); at is not null; at = Owner<IDraggable>(at.Parent))
            mayClick &= !at.Get<IDraggable>()!.OnTouched();
    }

    void Hold()
    {
        if (pointer.Dragged.OrNone() is { } dragged)
        {
            if (pointer.Delta != Vector2.Zero)
                pointer.Over = Raycast(pointer.Position, forTap: false);
            if (!TakeOver(dragged))
                dragged.Get<IDraggable>()?.OnDrag(pointer);
            return;
        }
        if (mayDrag && Vector2.Distance(pointer.Start, pointer.Position) > DragDistance * world.Ui.ScreenSize.Y / Canvas.Reference.Y)
            BeginDrag();
        else if (pressed.OrNone() is not null && pointer.Seconds >= HoldTime)
            Owner<IHoldable>(pointer.Pressed)?.Get<IHoldable>()?.OnHold(pointer);
    }

    void BeginDrag()
    {
        for (var at = Owner<IDraggable>(pointer.Pressed); at is not null; at = Owner<IDraggable>(at.Parent))
            if (at.Get<IDraggable>()!.IsUndecided(pointer))
            {
                // whoever gets the drag, it was no tap
                mayClick = false;
                return;
            }
        mayDrag = false;
        for (var at = Owner<IDraggable>(pointer.Pressed); at is not null; at = Owner<IDraggable>(at.Parent))
            if (at.Get<IDraggable>()!.OnDragBegin(pointer))
            {
                pointer.Dragged = at;
                mayClick = false;
                LetGo(cancelled: true);
                return;
            }
    }

    /// <summary>Gives the drag to what the finger touched first, if that wants it only now.</summary>
    bool TakeOver(SceneObject dragged)
    {
        if (Owner<IDraggable>(pointer.Pressed.OrNone()) is not { } first || first == dragged
            || first.Get<IDraggable>() is not { } next || !next.TakesOver(pointer) || !next.OnDragBegin(pointer))
            return false;
        var before = dragged.Get<IDraggable>();
        before?.OnDragEnd(pointer);
        before?.OnTouched();
        pointer.Dragged = first;
        return true;
    }

    void Release(bool cancelled)
    {
        pointer.IsCancelled = cancelled;
        if (pointer.Dragged is { } dragged)
        {
            pointer.Over = Raycast(pointer.Position, forTap: false);
            if (!cancelled)
                Owner<IDropTarget>(pointer.Over)?.Get<IDropTarget>()!.OnDrop(pointer);
            dragged.OrNone()?.Get<IDraggable>()?.OnDragEnd(pointer);
            pointer.Dragged = null;
        }
        var target = pressed.OrNone();
        var isClick = mayClick && !cancelled && target is { ActiveInHierarchy: true } && IsWithin(Raycast(pointer.Position), target);
        LetGo(!isClick);
        if (isClick)
            Owner<IClickable>(pointer.Pressed.OrNone())?.Get<IClickable>()!.OnClick(pointer);
        pointer.Pressed = null;
        mayClick = mayDrag = false;
    }

    void LetGo(bool cancelled)
    {
        var target = pressed.OrNone();
        pressed = null;
        target?.Get<IPressable>()?.OnRelease(pointer, cancelled);
    }

    static bool IsWithin(SceneObject? one, SceneObject branch)
    {
        for (; one is not null; one = one.Parent)
            if (one == branch)
                return true;
        return false;
    }

    /// <summary>The nearest object upwards that has a component of a kind.</summary>
    static SceneObject? Owner<T>(SceneObject? at) where T : class
    {
        for (; at is not null; at = at.Parent)
            if (at.Get<T>() is not null)
                return at;
        return null;
    }

    /// <summary>Gives the wheel to the nearest element upwards that uses it.</summary>
    void Turn(float notches)
    {
        for (var at = Owner<IWheelable>(Raycast(pointer.Position, forTap: false)); at is not null; at = Owner<IWheelable>(at.Parent))
            if (at.Get<IWheelable>()!.OnWheel(notches))
                return;
    }
}
