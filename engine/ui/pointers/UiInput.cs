namespace Engine;

/// <summary>Passes touches and keys to the elements of the interface.</summary>
public sealed class UiInput
{
    /// <summary>Seconds after which a press counts as held.</summary>
    public const float HoldSeconds = 0.5f;

    // how far a finger must move before it drags something, in units of the canvas
    const float DragDistance = 9;

    /// <summary>Maximum time between the two taps of a double tap.</summary>
    public const float DoubleTapSeconds = 0.5f;

    // how far the second tap of a double tap can be from the first one, in units of the canvas
    const float DoubleTapDistance = 12;

    readonly World world;
    readonly List<SceneObject> hits = [];
    readonly Pointer pointer = new();
    SceneObject? pressed, hovered, selectedObject;
    bool canClick, canDrag;

    /// <summary>The names of the last tapped element and its parent; null if the second tap of a double tap must be ignored in any case.</summary>
    (string? Parent, string? Name)? lastTapped;

    /// <summary>When the last tap on an element ended, or the time that <see cref="IgnoreDoubleTap(double)"/> has set. Negative infinity if the last touch was
    /// no such tap.</summary>
    double lastTapSeconds = double.NegativeInfinity;
    int knownChangeCount = -1;

    internal UiInput(World world)
    {
        this.world = world;
        world.StepBegins += ProcessInput;
    }

    /// <summary>A function that returns true for elements which can't be touched now. Touches pass through them.</summary>
    public Predicate<SceneObject>? IsElementBlocked { get; set; }

    /// <summary>The object that receives the pressed keys, such as a text field; null for none.</summary>
    public SceneObject? SelectedObject
    {
        get => selectedObject.NullIfDestroyed();
        set
        {
            var before = SelectedObject;
            if (before == value)
                return;

            selectedObject = value;
            before?.Get<ISelectable>()?.OnSelected(false);
            value?.Get<ISelectable>()?.OnSelected(true);
        }
    }

    /// <summary>True if the current touch began on the interface.</summary>
    public bool IsInterfacePressed => pointer.PressedObject is not null;

    /// <summary>True if the current touch can drag something, but taps nothing, because it is the second tap of a double tap. Either the element that the first
    /// one has hit is gone, or <see cref="IgnoreDoubleTap()"/> was called.</summary>
    public bool IsTapIgnored { get; private set; }

    /// <summary>Ignores the second tap of a double tap even if it hits the same element as the first one. Call it in the step in which a tap begins or ends, if
    /// this tap changes what another one would do. At other times it has no effect, so that a page that opens by itself doesn't delay the player.</summary>
    public void IgnoreDoubleTap()
    {
        if (world.Input.Touches is [{ State: TouchState.Began or TouchState.Ended }])
            IgnoreDoubleTap(world.Time.UnscaledSeconds);
    }

    /// <summary>Ignores the second tap of a double tap whose first tap had to wait. Call it when the first tap has changed what another one would do.</summary>
    /// <param name="firstTapSeconds">The value of <see cref="GameTime.UnscaledSeconds"/> when the first tap ended.</param>
    public void IgnoreDoubleTap(double firstTapSeconds) => (lastTapped, lastTapSeconds) = (null, firstTapSeconds);

    /// <summary>Returns true if there is an element of the interface at a position on the screen.</summary>
    public bool IsOverInterface(Vector2 position) => FindElementAt(position) is not null;

    /// <summary>Returns the topmost element at a position, or null.</summary>
    public SceneObject? FindElementAt(Vector2 position)
    {
        FindElementsAt(position, hits);
        return hits.FirstOrDefault();
    }

    /// <summary>Finds all elements at a position, the topmost first.</summary>
    public void FindElementsAt(Vector2 position, List<SceneObject> results)
    {
        results.Clear();
        var canvases = world.Ui.Canvases;
        for (var index = canvases.Count - 1; index >= 0; index--)
            FindInBranch(canvases[index].Object, position, results);
    }

    void FindInBranch(SceneObject sceneObject, Vector2 position, List<SceneObject> results)
    {
        if (!sceneObject.IsActiveSelf || sceneObject.Rect is not { } rect)
            return;

        Graphic? target = null;
        foreach (var component in sceneObject.ComponentList)
            switch (component)
            {
                case CanvasGroup { Enabled: true, CatchesTouches: false }:
                case ClipMask { Enabled: true } when !rect.Contains(position):
                    return;
                case Graphic { Enabled: true, CatchesTouches: true } graphic:
                    target = graphic;
                    break;
            }

        for (var index = sceneObject.ChildList.Count - 1; index >= 0; index--)
            if (sceneObject.ChildList[index].Get<Canvas>() is null)
                FindInBranch(sceneObject.ChildList[index], position, results);
        if (target is not null && rect.Contains(position) && IsElementBlocked?.Invoke(sceneObject) != true)
            results.Add(sceneObject);
    }

    /// <summary>Returns true unless a canvas group above an object has switched off its controls.</summary>
    public static bool IsInteractable(SceneObject control)
    {
        for (var sceneObject = control; sceneObject is not null; sceneObject = sceneObject.Parent)
            if (sceneObject.Get<CanvasGroup>() is { Enabled: true, IsInteractable: false })
                return false;
        return true;
    }

    void ProcessInput()
    {
        var input = world.Input;
        // the back key interrupts a drag, and the item isn't dropped
        if (input.WasBackPressed && pointer.DraggedObject.NullIfDestroyed()?.Get<DraggableElement>() is not null)
            Release(cancelled: true);
        if (input.Touches.Count == 1)
            FollowTouch(input.Touches[0]);
        else if (pressed is not null || pointer.DraggedObject is not null)
            Release(cancelled: true);
        if (input.Touches.Count == 0 || input.WheelNotches != 0)
            Hover(input.PointerPosition);
        if (input.WheelNotches != 0)
            TurnWheel(input.WheelNotches);
        if (input.PressedKeys.Count > 0 || input.TypedText.Length > 0)
            PassKeys(input);
    }

    void PassKeys(Input input)
    {
        if (SelectedObject is not { } writer)
            return;

        writer.Get<IKeyReceiver>()?.OnKeys(input);
        if (input.WasPressed(Platform.Key.Enter))
            writer.Get<IClickable>()?.OnClick(pointer);
        if (input.WasPressed(Platform.Key.Tab))
            SelectNext(writer, input.IsHeld(Platform.Key.Shift) ? -1 : 1);
    }

    /// <summary>Selects the next object of the same canvas that can be selected (<paramref name="step"/> 1), or
    /// the previous one (-1). The first one follows the last.</summary>
    void SelectNext(SceneObject from, int step)
    {
        var all = from.GetInParents<Canvas>()!.Object.GetAllInBranch<ISelectable>().ConvertAll(static one => ((Component)one).Object);
        all.RemoveAll(one => one != from && !IsInteractable(one));
        SelectedObject = all[(all.IndexOf(from) + step + all.Count) % all.Count];
    }

    void Hover(Vector2 position)
    {
        // nothing has moved or changed, so the element under the mouse is still the same
        if (pointer.Position == position && knownChangeCount == world.Ui.AppearanceChangeCount)
            return;

        pointer.Position = position;
        knownChangeCount = world.Ui.AppearanceChangeCount;
        pointer.HoveredObject = FindElementAt(position);
        var next = FindOwner<IHoverable>(pointer.HoveredObject);
        if (next == hovered.NullIfDestroyed())
            return;

        hovered.NullIfDestroyed()?.Get<IHoverable>()?.OnHover(false);
        hovered = next;
        next?.Get<IHoverable>()?.OnHover(true);
    }

    void FollowTouch(in Touch touch)
    {
        pointer.Position = touch.Position;
        pointer.Delta = touch.Delta;
        pointer.HeldSeconds = touch.HeldSeconds;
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
        IsTapIgnored = world.Time.UnscaledSeconds - lastTapSeconds < DoubleTapSeconds
            && Vector2.Distance(pointer.StartPosition, pointer.Position) < DoubleTapDistance * world.Ui.PixelsPerUnit
            && GetNames(FindPressable(FindElementAt(pointer.StartPosition))) != lastTapped;
        pointer.StartPosition = pointer.Position;
        pointer.HoveredObject = pointer.PressedObject = FindElementAt(pointer.Position);
        pressed = null;
        canClick = !IsTapIgnored;
        canDrag = pointer.PressedObject is not null;
        if (canClick)
        {
            SelectedObject = FindOwner<ISelectable>(pointer.PressedObject);
            pressed = FindPressable(pointer.PressedObject);
            lastTapped = GetNames(pressed);
            lastTapSeconds = double.NegativeInfinity;
            pressed?.Get<IPressable>()?.OnPress(pointer);
        }

        for (var at = FindOwner<IDraggable>(pointer.PressedObject.NullIfDestroyed()); at is not null; at = FindOwner<IDraggable>(at.Parent))
            canClick &= !at.Get<IDraggable>()!.OnTouched();
    }

    static SceneObject? FindPressable(SceneObject? element) => FindOwner<IPressable>(element) ?? FindOwner<IClickable>(element);

    /// <summary>Returns what identifies an element for double taps. Many lists and pages replace their elements after a tap, and the player may quickly tap the
    /// same arrow again, so the names are compared instead of the objects.</summary>
    static (string? Parent, string? Name) GetNames(SceneObject? element) => (element?.Parent?.Name, element?.Name);

    void Hold()
    {
        if (pointer.DraggedObject.NullIfDestroyed() is { } dragged)
        {
            if (pointer.Delta != Vector2.Zero)
                pointer.HoveredObject = FindElementAt(pointer.Position);
            if (!TakeOver(dragged))
                dragged.Get<IDraggable>()?.OnDrag(pointer);
            return;
        }

        if (canDrag && Vector2.Distance(pointer.StartPosition, pointer.Position) > DragDistance * world.Ui.PixelsPerUnit)
            BeginDrag();
        else if (pressed.NullIfDestroyed() is not null && pointer.HeldSeconds >= HoldSeconds)
            FindOwner<IHoldable>(pointer.PressedObject)?.Get<IHoldable>()?.OnHold(pointer);
    }

    void BeginDrag()
    {
        for (var at = FindOwner<IDraggable>(pointer.PressedObject); at is not null; at = FindOwner<IDraggable>(at.Parent))
            if (at.Get<IDraggable>()!.IsUndecided(pointer))
            {
                // the finger has moved too far for a tap, whichever element gets the drag
                canClick = false;
                return;
            }

        canDrag = false;
        for (var at = FindOwner<IDraggable>(pointer.PressedObject); at is not null; at = FindOwner<IDraggable>(at.Parent))
            if (at.Get<IDraggable>()!.OnDragBegin(pointer))
            {
                pointer.DraggedObject = at;
                canClick = false;
                ReleasePressed(cancelled: true);
                return;
            }
    }

    /// <summary>Passes the drag from a parent object, such as a scrolled list, to the element on which the touch began. Returns false if this element doesn't
    /// take it over.</summary>
    bool TakeOver(SceneObject dragged)
    {
        if (FindOwner<IDraggable>(pointer.PressedObject.NullIfDestroyed()) is not { } first || first == dragged
            || first.Get<IDraggable>() is not { } next || !next.TakesOver(pointer) || !next.OnDragBegin(pointer))
            return false;

        var before = dragged.Get<IDraggable>();
        before?.OnDragEnd(pointer);
        before?.OnTouched();
        pointer.DraggedObject = first;
        return true;
    }

    void Release(bool cancelled)
    {
        pointer.IsCancelled = cancelled;
        if (pointer.DraggedObject is { } dragged)
        {
            pointer.HoveredObject = FindElementAt(pointer.Position);
            if (!cancelled)
                FindOwner<IDropTarget>(pointer.HoveredObject)?.Get<IDropTarget>()!.OnDrop(pointer);
            dragged.NullIfDestroyed()?.Get<IDraggable>()?.OnDragEnd(pointer);
            pointer.DraggedObject = null;
        }

        var target = pressed.NullIfDestroyed();
        var isClick = canClick && !cancelled && target is { IsActiveInHierarchy: true } && IsBelow(FindElementAt(pointer.Position), target);
        ReleasePressed(!isClick);
        if (isClick)
        {
            lastTapSeconds = world.Time.UnscaledSeconds;
            FindOwner<IClickable>(pointer.PressedObject.NullIfDestroyed())?.Get<IClickable>()!.OnClick(pointer);
        }

        pointer.PressedObject = null;
        canClick = canDrag = false;
    }

    void ReleasePressed(bool cancelled)
    {
        var target = pressed.NullIfDestroyed();
        pressed = null;
        target?.Get<IPressable>()?.OnRelease(pointer, cancelled);
    }

    static bool IsBelow(SceneObject? descendant, SceneObject ancestor)
    {
        for (; descendant is not null; descendant = descendant.Parent)
            if (descendant == ancestor)
                return true;
        return false;
    }

    /// <summary>Returns the nearest object that has a component of a type, starting with this one and going up; null if there is none.</summary>
    static SceneObject? FindOwner<T>(SceneObject? sceneObject) where T : class
    {
        for (; sceneObject is not null; sceneObject = sceneObject.Parent)
            if (sceneObject.Get<T>() is not null)
                return sceneObject;
        return null;
    }

    /// <summary>Passes a turn of the mouse wheel to the element under the mouse. If this element ignores the wheel, tries the elements around it, from the
    /// inside out.</summary>
    void TurnWheel(float notches)
    {
        for (var at = FindOwner<IWheelReceiver>(FindElementAt(pointer.Position)); at is not null;
            at = FindOwner<IWheelReceiver>(at.Parent))
            if (at.Get<IWheelReceiver>()!.OnWheel(notches))
                return;
    }
}
