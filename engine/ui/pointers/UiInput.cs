namespace Engine;

/// <summary>Passes touches and keys to the elements of the interface.</summary>
public sealed class UiInput
{
    /// <summary>Seconds after which a press counts as held.</summary>
    public const float HoldTime = 0.5f;

    // how far a finger must move before it drags something, in units
    const float DragDistance = 9;

    readonly World world;
    readonly List<SceneObject> hits = [];
    readonly Pointer pointer = new();
    SceneObject? pressed, hovered, selected;
    bool mayClick, mayDrag;
    int seenChanges = -1;

    internal UiInput(World world)
    {
        this.world = world;
        world.StepBegins += Read;
    }

    /// <summary>A function that returns true for elements which can't be touched now. Touches pass through them.</summary>
    public Predicate<SceneObject>? IsBlocked { get; set; }

    /// <summary>The object that gets the keys; null for none.</summary>
    public SceneObject? Selected
    {
        get => selected.OrNull();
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

    /// <summary>True if the current touch began on the interface.</summary>
    public bool IsPressed => pointer.Pressed is not null;

    /// <summary>Returns true if there is an element of the interface at a position on the screen.</summary>
    /// <param name="forTap">True to include elements that block only taps (<see cref="TapBlocker"/>). Drags and the mouse wheel pass through them.</param>
    public bool IsOverInterface(Vector2 position, bool forTap = true) => Raycast(position, forTap) is not null;

    /// <summary>Returns the topmost element at a position, or null.</summary>
    public SceneObject? Raycast(Vector2 position, bool forTap = true)
    {
        RaycastAll(position, hits);
        return forTap ? hits.FirstOrDefault() : hits.Find(static hit => hit.Get<TapBlocker>() is null);
    }

    /// <summary>Finds all elements at a position, the topmost first.</summary>
    public void RaycastAll(Vector2 position, List<SceneObject> results)
    {
        results.Clear();
        var canvases = world.Ui.Canvases;
        for (var index = canvases.Count - 1; index >= 0; index--)
            Search(canvases[index].Object, position, results);
    }

    void Search(SceneObject sceneObject, Vector2 position, List<SceneObject> results)
    {
        if (!sceneObject.ActiveSelf || sceneObject.Rect is not { } rect)
            return;
        Graphic? target = null;
        foreach (var component in sceneObject.ComponentList)
            switch (component)
            {
                case CanvasGroup { Enabled: true, CatchesTouches: false }:
                case Mask { Enabled: true } when !rect.Contains(position):
                    return;
                case Graphic { Enabled: true, CatchesTouches: true } graphic:
                    target = graphic;
                    break;
            }
        for (var index = sceneObject.ChildList.Count - 1; index >= 0; index--)
            if (sceneObject.ChildList[index].Get<Canvas>() is null)
                Search(sceneObject.ChildList[index], position, results);
        if (target is not null && rect.Contains(position) && IsBlocked?.Invoke(sceneObject) != true)
            results.Add(sceneObject);
    }

    /// <summary>Returns true unless a canvas group above an object has switched off its controls.</summary>
    public static bool IsInteractable(SceneObject control)
    {
        for (var sceneObject = control; sceneObject is not null; sceneObject = sceneObject.Parent)
            if (sceneObject.Get<CanvasGroup>() is { Enabled: true, Interactable: false })
                return false;
        return true;
    }

    void Read()
    {
        var input = world.Input;
        // the back key interrupts a drag, and the item isn't dropped
        if (input.BackPressed && pointer.Dragged.OrNull()?.Get<DragItem>() is not null)
            Release(cancelled: true);
        if (input.Touches.Count == 1)
            Follow(input.Touches[0]);
        else if (pressed is not null || pointer.Dragged is not null)
            Release(cancelled: true);
        if (input.Touches.Count == 0 || input.WheelNotches != 0)
            Hover(input.PointerPosition);
        if (input.WheelNotches != 0)
            Turn(input.WheelNotches);
        if (input.PressedKeys.Count > 0 || input.TypedText.Length > 0)
            Type(input);
    }

    void Type(Input input)
    {
        if (Selected is not { } writer)
            return;
        writer.Get<IKeyReceiver>()?.OnKeys(input);
        if (input.WasPressed(Platform.Key.Enter))
            writer.Get<IClickable>()?.OnClick(pointer);
        if (input.WasPressed(Platform.Key.Tab))
            SelectBeside(writer, input.IsHeld(Platform.Key.Shift) ? -1 : 1);
    }

    /// <summary>Selects the next object of the same canvas that can be selected (<paramref name="step"/> 1), or
    /// the previous one (-1). The first one follows the last.</summary>
    void SelectBeside(SceneObject from, int step)
    {
        var all = from.GetInParents<Canvas>()!.Object.GetAllInBranch<ISelectable>().ConvertAll(static one => ((Component)one).Object);
        all.RemoveAll(one => one != from && !IsInteractable(one));
        Selected = all[(all.IndexOf(from) + step + all.Count) % all.Count];
    }

    void Hover(Vector2 position)
    {
        // nothing has moved or changed, so the element under the mouse is still the same
        if (pointer.Position == position && seenChanges == world.Ui.ChangeCount)
            return;
        (pointer.Position, seenChanges) = (position, world.Ui.ChangeCount);
        pointer.Over = Raycast(position);
        var next = Owner<IHoverable>(pointer.Over);
        if (next == hovered.OrNull())
            return;
        hovered.OrNull()?.Get<IHoverable>()?.OnHover(false);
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
        for (var at = Owner<IDraggable>(pointer.Pressed.OrNull()); at is not null; at = Owner<IDraggable>(at.Parent))
            mayClick &= !at.Get<IDraggable>()!.OnTouched();
    }

    void Hold()
    {
        if (pointer.Dragged.OrNull() is { } dragged)
        {
            if (pointer.Delta != Vector2.Zero)
                pointer.Over = Raycast(pointer.Position, forTap: false);
            if (!TakeOver(dragged))
                dragged.Get<IDraggable>()?.OnDrag(pointer);
            return;
        }
        if (mayDrag && Vector2.Distance(pointer.Start, pointer.Position) > DragDistance * world.Ui.ScreenSize.Y / Canvas.ReferenceSize.Y)
            BeginDrag();
        else if (pressed.OrNull() is not null && pointer.Seconds >= HoldTime)
            Owner<IHoldable>(pointer.Pressed)?.Get<IHoldable>()?.OnHold(pointer);
    }

    void BeginDrag()
    {
        for (var at = Owner<IDraggable>(pointer.Pressed); at is not null; at = Owner<IDraggable>(at.Parent))
            if (at.Get<IDraggable>()!.IsUndecided(pointer))
            {
                // the finger has moved too far for a tap, whichever element gets the drag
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

    /// <summary>Passes the drag from one element to the one that was touched first, if that wants to take over. Returns true in that case.</summary>
    bool TakeOver(SceneObject dragged)
    {
        if (Owner<IDraggable>(pointer.Pressed.OrNull()) is not { } first || first == dragged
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
            dragged.OrNull()?.Get<IDraggable>()?.OnDragEnd(pointer);
            pointer.Dragged = null;
        }
        var target = pressed.OrNull();
        var isClick = mayClick && !cancelled && target is { ActiveInHierarchy: true } && IsWithin(Raycast(pointer.Position), target);
        LetGo(!isClick);
        if (isClick)
            Owner<IClickable>(pointer.Pressed.OrNull())?.Get<IClickable>()!.OnClick(pointer);
        pointer.Pressed = null;
        mayClick = mayDrag = false;
    }

    void LetGo(bool cancelled)
    {
        var target = pressed.OrNull();
        pressed = null;
        target?.Get<IPressable>()?.OnRelease(pointer, cancelled);
    }

    static bool IsWithin(SceneObject? descendant, SceneObject ancestor)
    {
        for (; descendant is not null; descendant = descendant.Parent)
            if (descendant == ancestor)
                return true;
        return false;
    }

    /// <summary>Returns the nearest object that has a component of a type, starting with this one and going up; null if there is none.</summary>
    static SceneObject? Owner<T>(SceneObject? sceneObject) where T : class
    {
        for (; sceneObject is not null; sceneObject = sceneObject.Parent)
            if (sceneObject.Get<T>() is not null)
                return sceneObject;
        return null;
    }

    /// <summary>Passes a turn of the mouse wheel to the element under the mouse. If that doesn't use it, tries the elements around it, from the
    /// inside out.</summary>
    void Turn(float notches)
    {
        for (var at = Owner<IWheelReceiver>(Raycast(pointer.Position, forTap: false)); at is not null; at = Owner<IWheelReceiver>(at.Parent))
            if (at.Get<IWheelReceiver>()!.OnWheel(notches))
                return;
    }
}
