namespace Engine;

/// <summary>The finger or the mouse that touches the interface. There is only one such object, which is reused for each touch.</summary>
public sealed class Pointer
{
    public Vector2 Position { get; internal set; }

    /// <summary>How far the pointer has moved in the current game step, in pixels.</summary>
    public Vector2 Delta { get; internal set; }

    /// <summary>The position where the touch began.</summary>
    public Vector2 StartPosition { get; internal set; }

    /// <summary>Seconds since the touch began.</summary>
    public float HeldSeconds { get; internal set; }

    /// <summary>The topmost element under the pointer when the touch began, or null.</summary>
    public SceneObject? PressedObject { get; internal set; }

    /// <summary>The element that is being dragged, or null.</summary>
    public SceneObject? DraggedObject { get; internal set; }

    /// <summary>The topmost element under the pointer now, or null.</summary>
    public SceneObject? HoveredObject { get; internal set; }

    /// <summary>True if the touch was interrupted, for example because the window has lost the focus. The dragged element isn't dropped then.</summary>
    public bool IsCancelled { get; internal set; }
}

/// <summary>A component that is notified when it is pressed and released. <c>cancelled</c> is true if the release doesn't count as a tap, for example
/// because a drag has begun.</summary>
public interface IPressable
{
    void OnPress(Pointer pointer);

    void OnRelease(Pointer pointer, bool cancelled);
}

/// <summary>A component that is notified when it is tapped, which means pressed and released in the same place.</summary>
public interface IClickable
{
    void OnClick(Pointer pointer);
}

/// <summary>A component that is notified in each game step while the player keeps it pressed, beginning after half a second.</summary>
public interface IHoldable
{
    void OnHold(Pointer pointer);
}

/// <summary>A component that is notified when the mouse moves onto it and away from it.</summary>
public interface IHoverable
{
    void OnHover(bool isOver);
}

/// <summary>A component that receives the pressed keys before all others while its object is selected. It must remove the keys that it uses with
/// <see cref="Input.Consume"/>.</summary>
public interface IKeyReceiver
{
    void OnKeys(Input input);
}

/// <summary>A component that can be dragged. If <see cref="OnDragBegin"/> returns false, the nearest draggable component on a parent object is asked
/// next.</summary>
public interface IDraggable
{
    /// <summary>Returns true while it is too early to decide which component gets the drag. The decision is then put off to the next step.</summary>
    bool IsUndecided(Pointer pointer) => false;

    /// <summary>Returns true if this component takes over a drag that a parent object, such as a scrolling list, has handled so far.</summary>
    bool TakesOver(Pointer pointer) => false;

    /// <summary>The speed above which a tap on a gliding list only stops it, in units per second. The player can't have aimed at an item that moves
    /// so fast.</summary>
    const float MaxTapSpeed = 200;

    /// <summary>Stops a gliding list, because a finger touches it. Returns true if it was gliding too fast for a tap on one of its items.</summary>
    bool StopGliding() => false;

    bool OnDragBegin(Pointer pointer);

    void OnDrag(Pointer pointer);

    void OnDragEnd(Pointer pointer);
}

/// <summary>A component that is notified when an element is dropped on it.</summary>
public interface IDropTarget
{
    void OnDrop(Pointer pointer);
}

/// <summary>A component that uses the mouse wheel. If <see cref="OnWheel"/> returns false, the nearest such component on an object above it gets the wheel
/// instead.</summary>
public interface IWheelReceiver
{
    bool OnWheel(float notches);
}

/// <summary>A component that can be selected, by a tap or with the Tab key. Only one object is selected at a time.</summary>
public interface ISelectable
{
    void OnSelected(bool isSelected);
}
