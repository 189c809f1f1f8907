namespace Engine;

/// <summary>Passes touches and keys to the elements of the interface.</summary>
public sealed class UiInput
{
    /// <summary>Seconds after which a press counts as held.</summary>
    public const float HoldSeconds = 0.5f;

    /// <summary>Maximum time between the two taps of a double tap.</summary>
    public const float DoubleTapSeconds = 0.5f;

    // how far the second tap of a double tap can be from the first one, in units of the canvas
    const float DoubleTapDistance = 12;

    // how far a finger must move before it drags something, in units of the canvas
    const float DragDistance = 9;

    readonly World world;
    readonly List<SceneObject> hits = []; // reused by all searches for the topmost element
    readonly Pointer pointer = new();
    SceneObject? selectedObject, hoveredControl;

    /// <summary>The control that the current touch presses, such as a button. Null if it presses nothing, for example because it drags something.</summary>
    SceneObject? pressedControl;

    /// <summary>True while the current touch can still become a tap, or a drag.</summary>
    bool canBecomeTap, canBecomeDrag;

    /// <summary>The names of the last tapped control and its parent; null if the second tap of a double tap must be ignored in any case.</summary>
    (string? Parent, string? Name)? namesOfLastTapped;

    /// <summary>When the last tap on a control ended, or the time that <see cref="IgnoreDoubleTap(double)"/> has set. Negative infinity if the last touch was
    /// no such tap.</summary>
    double lastTapSeconds = double.NegativeInfinity;

    /// <summary>The value of <see cref="Ui.AppearanceChangeCount"/> when the element under the mouse was last searched.</summary>
    int changeCountAtHover = -1;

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
        var isTapBeginningOrEnding = world.Input.Touches is [{ State: TouchState.Began or TouchState.Ended }];
        if (isTapBeginningOrEnding)
            IgnoreDoubleTap(world.Time.UnscaledSeconds);
    }

    /// <summary>Ignores the second tap of a double tap whose first tap had to wait. Call it when the first tap has changed what another one would do.</summary>
    /// <param name="firstTapSeconds">The value of <see cref="GameTime.UnscaledSeconds"/> when the first tap ended.</param>
    public void IgnoreDoubleTap(double firstTapSeconds)
    {
        namesOfLastTapped = null;
        lastTapSeconds = firstTapSeconds;
    }

    // --- elements at a position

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

    /// <summary>Adds the elements at a position to the results, searching an object and everything below it.</summary>
    void FindInBranch(SceneObject sceneObject, Vector2 position, List<SceneObject> results)
    {
        if (!sceneObject.IsActiveSelf || sceneObject.Rect is not { } rect)
            return;

        var catchesTouches = false;
        foreach (var component in sceneObject.ComponentList)
            switch (component)
            {
                // touches pass through the whole branch
                case CanvasGroup { Enabled: true, CatchesTouches: false }:
                    return;
                // the mask hides the whole branch at this position
                case ClipMask { Enabled: true } when !rect.Contains(position):
                    return;
                case Graphic { Enabled: true, CatchesTouches: true }:
                    catchesTouches = true;
                    break;
            }

        // children are drawn over their parent, and the last child over the others
        for (var index = sceneObject.ChildList.Count - 1; index >= 0; index--)
        {
            var child = sceneObject.ChildList[index];
            var hasOwnCanvas = child.Get<Canvas>() is not null; // FindElementsAt searches each canvas separately
            if (!hasOwnCanvas)
                FindInBranch(child, position, results);
        }

        if (!catchesTouches || !rect.Contains(position))
            return;

        var isBlocked = IsElementBlocked?.Invoke(sceneObject) == true;
        if (!isBlocked)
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

    /// <summary>Returns the nearest object that has a component of a type, starting with this one and going up; null if there is none.</summary>
    static SceneObject? FindObjectWith<T>(SceneObject? sceneObject) where T : class
    {
        for (; sceneObject is not null; sceneObject = sceneObject.Parent)
            if (sceneObject.Get<T>() is not null)
                return sceneObject;
        return null;
    }

    // --- input of a game step

    void ProcessInput()
    {
        var input = world.Input;

        // the back key interrupts a drag, and the item isn't dropped
        var isItemDragged = pointer.DraggedObject.NullIfDestroyed()?.Get<DraggableElement>() is not null;
        if (input.WasBackPressed && isItemDragged)
            Release(cancelled: true);

        FollowTouches(input);
        FollowMouse(input);
        if (input.PressedKeys.Count > 0 || input.TypedText.Length > 0)
            PassKeys(input);
    }

    void FollowTouches(Input input)
    {
        if (input.Touches.Count == 1)
        {
            FollowTouch(input.Touches[0]);
            return;
        }

        // a second finger interrupts a tap or a drag, because two fingers move the camera
        if (pressedControl is not null || pointer.DraggedObject is not null)
            Release(cancelled: true);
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

    // --- a touch begins

    void Press()
    {
        IsTapIgnored = MustIgnoreTap();
        pointer.StartPosition = pointer.Position;
        pointer.PressedObject = FindElementAt(pointer.Position);
        pointer.HoveredObject = pointer.PressedObject;
        pressedControl = null;
        canBecomeTap = !IsTapIgnored;
        canBecomeDrag = pointer.PressedObject is not null;

        if (!IsTapIgnored)
            PressControl();
        StopListsUnderFinger();
    }

    void PressControl()
    {
        SelectedObject = FindObjectWith<ISelectable>(pointer.PressedObject);
        pressedControl = FindPressable(pointer.PressedObject);
        namesOfLastTapped = GetNames(pressedControl);
        lastTapSeconds = double.NegativeInfinity; // until the touch has ended as a tap
        pressedControl?.Get<IPressable>()?.OnPress(pointer);
    }

    void StopListsUnderFinger()
    {
        for (var element = pointer.PressedObject.NullIfDestroyed(); element is not null; element = element.Parent)
        {
            // the player can't have aimed at an element of a fast list
            var wasGlidingFast = element.Get<IDraggable>()?.StopGliding() == true;
            if (wasGlidingFast)
                canBecomeTap = false;
        }
    }

    /// <summary>Returns true if the touch that begins now is the second tap of a double tap, and the control that the first one has hit is gone, or
    /// <see cref="IgnoreDoubleTap()"/> was called.</summary>
    bool MustIgnoreTap()
    {
        var firstTapPosition = pointer.StartPosition; // still that of the previous touch
        var isDoubleTap = world.Time.UnscaledSeconds - lastTapSeconds < DoubleTapSeconds
            && Vector2.Distance(firstTapPosition, pointer.Position) < DoubleTapDistance * world.Ui.PixelsPerUnit;
        if (!isDoubleTap)
            return false;

        // the first tap has called IgnoreDoubleTap
        if (namesOfLastTapped is null)
            return true;

        var controlThereNow = FindPressable(FindElementAt(firstTapPosition));
        var isFirstControlGone = GetNames(controlThereNow) != namesOfLastTapped;
        return isFirstControlGone;
    }

    static SceneObject? FindPressable(SceneObject? element) => FindObjectWith<IPressable>(element) ?? FindObjectWith<IClickable>(element);

    /// <summary>Returns what identifies a control for double taps. Many lists and pages replace their elements after a tap, and the player may quickly tap the
    /// same arrow again, so the names are compared instead of the objects.</summary>
    static (string? Parent, string? Name) GetNames(SceneObject? control) => (control?.Parent?.Name, control?.Name);

    // --- a touch goes on

    void Hold()
    {
        if (pointer.DraggedObject.NullIfDestroyed() is { } dragged)
        {
            ContinueDrag(dragged);
            return;
        }

        var hasMovedFar = Vector2.Distance(pointer.StartPosition, pointer.Position) > DragDistance * world.Ui.PixelsPerUnit;
        var isHeldLong = pointer.HeldSeconds >= HoldSeconds;
        if (canBecomeDrag && hasMovedFar)
            TryBeginDrag();
        else if (isHeldLong && pressedControl.NullIfDestroyed() is not null)
            pointer.PressedObject?.GetInParents<IHoldable>()?.OnHold(pointer);
    }

    /// <summary>Offers the drag to the pressed element and those around it, from the inside out. The first one that accepts it gets it.</summary>
    void TryBeginDrag()
    {
        // the finger has moved too far for a tap, but perhaps not far enough to tell who gets the drag
        if (NeedsLongerMovement())
        {
            canBecomeTap = false;
            return;
        }

        canBecomeDrag = false;
        for (var element = pointer.PressedObject; element is not null; element = element.Parent)
        {
            var acceptsDrag = element.Get<IDraggable>()?.OnDragBegin(pointer) == true;
            if (!acceptsDrag)
                continue;

            pointer.DraggedObject = element;
            canBecomeTap = false;
            ReleasePressedControl(cancelled: true);
            return;
        }
    }

    /// <summary>Returns true if an element can only tell after a longer movement whether the drag is meant for it.</summary>
    bool NeedsLongerMovement()
    {
        for (var element = pointer.PressedObject; element is not null; element = element.Parent)
            if (element.Get<IDraggable>()?.IsUndecided(pointer) == true)
                return true;
        return false;
    }

    void ContinueDrag(SceneObject dragged)
    {
        if (pointer.Delta != Vector2.Zero)
            pointer.HoveredObject = FindElementAt(pointer.Position);
        if (!TryPassDragToPressedElement(dragged))
            dragged.Get<IDraggable>()?.OnDrag(pointer);
    }

    /// <summary>Passes the drag from a parent object, such as a scrolled list, to the element on which the touch began. Returns false if this element doesn't
    /// take it over.</summary>
    bool TryPassDragToPressedElement(SceneObject dragged)
    {
        var pressedElement = FindObjectWith<IDraggable>(pointer.PressedObject.NullIfDestroyed());
        if (pressedElement is null || pressedElement == dragged)
            return false;

        var next = pressedElement.Get<IDraggable>()!;
        if (!next.TakesOver(pointer) || !next.OnDragBegin(pointer))
            return false;

        var previous = dragged.Get<IDraggable>();
        previous?.OnDragEnd(pointer);
        previous?.StopGliding();
        pointer.DraggedObject = pressedElement;
        return true;
    }

    // --- a touch ends

    void Release(bool cancelled)
    {
        pointer.IsCancelled = cancelled;
        if (pointer.DraggedObject is { } dragged)
            EndDrag(dragged, cancelled);

        var control = pressedControl.NullIfDestroyed();
        var isTap = canBecomeTap && !cancelled && control is { IsActiveInHierarchy: true } && IsPointerOver(control);
        ReleasePressedControl(cancelled: !isTap);
        if (isTap)
        {
            lastTapSeconds = world.Time.UnscaledSeconds;

            // the pressed object can be a part of the control, such as its text, so one of its parents reacts to the tap
            pointer.PressedObject.NullIfDestroyed()?.GetInParents<IClickable>()?.OnClick(pointer);
        }

        pointer.PressedObject = null;
        canBecomeTap = false;
        canBecomeDrag = false;
    }

    void EndDrag(SceneObject dragged, bool cancelled)
    {
        pointer.HoveredObject = FindElementAt(pointer.Position);
        if (!cancelled)
            pointer.HoveredObject?.GetInParents<IDropTarget>()?.OnDrop(pointer);
        dragged.NullIfDestroyed()?.Get<IDraggable>()?.OnDragEnd(pointer);
        pointer.DraggedObject = null;
    }

    bool IsPointerOver(SceneObject control)
    {
        for (var element = FindElementAt(pointer.Position); element is not null; element = element.Parent)
            if (element == control)
                return true;
        return false;
    }

    void ReleasePressedControl(bool cancelled)
    {
        var control = pressedControl.NullIfDestroyed();
        pressedControl = null;
        control?.Get<IPressable>()?.OnRelease(pointer, cancelled);
    }

    // --- mouse and keys

    void FollowMouse(Input input)
    {
        // the wheel acts on the element under the mouse, so it needs the position even while a mouse button is held
        if (input.Touches.Count == 0 || input.WheelNotches != 0)
            Hover(input.PointerPosition);
        if (input.WheelNotches != 0)
            TurnWheel(input.WheelNotches);
    }

    void Hover(Vector2 position)
    {
        // nothing has moved or changed, so the element under the mouse is still the same
        if (pointer.Position == position && changeCountAtHover == world.Ui.AppearanceChangeCount)
            return;

        pointer.Position = position;
        changeCountAtHover = world.Ui.AppearanceChangeCount;
        pointer.HoveredObject = FindElementAt(position);

        var previous = hoveredControl.NullIfDestroyed();
        var next = FindObjectWith<IHoverable>(pointer.HoveredObject);
        if (next == previous)
            return;

        previous?.Get<IHoverable>()?.OnHover(false);
        hoveredControl = next;
        next?.Get<IHoverable>()?.OnHover(true);
    }

    /// <summary>Passes a turn of the mouse wheel to the element under the mouse. If this element ignores the wheel, tries the elements around it, from the
    /// inside out.</summary>
    void TurnWheel(float notches)
    {
        for (var element = FindElementAt(pointer.Position); element is not null; element = element.Parent)
        {
            var hasUsedWheel = element.Get<IWheelReceiver>()?.OnWheel(notches) == true;
            if (hasUsedWheel)
                return;
        }
    }

    void PassKeys(Input input)
    {
        if (SelectedObject is not { } selected)
            return;

        selected.Get<IKeyReceiver>()?.OnKeys(input);
        if (input.WasPressed(Platform.Key.Enter))
            selected.Get<IClickable>()?.OnClick(pointer);
        if (input.WasPressed(Platform.Key.Tab))
            SelectNext(selected, step: input.IsHeld(Platform.Key.Shift) ? -1 : 1);
    }

    /// <summary>Selects the next object of the same canvas that can be selected (<paramref name="step"/> 1), or
    /// the previous one (-1). The first one follows the last.</summary>
    void SelectNext(SceneObject from, int step)
    {
        var canvas = from.GetInParents<Canvas>()!.Object;
        var candidates = canvas.GetAllInBranch<ISelectable>().ConvertAll(static selectable => ((Component)selectable).Object);
        candidates.RemoveAll(candidate => candidate != from && !IsInteractable(candidate));

        var nextIndex = (candidates.IndexOf(from) + step + candidates.Count) % candidates.Count;
        SelectedObject = candidates[nextIndex];
    }
}
