namespace Engine;

/// <summary>The finger (or mouse) that touches the interface. One object lives on from touch to touch.</summary>
public sealed class Pointer
{
    public Vector2 Position { get; internal set; }

    /// <summary>Movement in this step, in pixels.</summary>
    public Vector2 Delta { get; internal set; }

    /// <summary>Where it went down.</summary>
    public Vector2 Start { get; internal set; }

    /// <summary>Seconds since it went down.</summary>
    public float Seconds { get; internal set; }

    /// <summary>The topmost element under it when it went down.</summary>
    public SceneObject? Pressed { get; internal set; }

    /// <summary>What is being dragged.</summary>
    public SceneObject? Dragged { get; internal set; }

    /// <summary>The topmost element under it now.</summary>
    public SceneObject? Over { get; internal set; }

    /// <summary>It was taken away, not lifted: what it carries is dropped nowhere.</summary>
    public bool IsCancelled { get; internal set; }
}

/// <summary>Hears when it is pressed and let go; <c>cancelled</c> when something else took the finger over.</summary>
public interface IPressable
{
    void OnPress(Pointer pointer);

    void OnRelease(Pointer pointer, bool cancelled);
}

/// <summary>Hears a press that is let go over it.</summary>
public interface IClickable
{
    void OnClick(Pointer pointer);
}

/// <summary>Hears in each step that it is held, from half a second on.</summary>
public interface IHoldable
{
    void OnHold(Pointer pointer);
}

/// <summary>Hears when the mouse comes and goes.</summary>
public interface IHoverable
{
    void OnHover(bool isOver);
}

/// <summary>Hears the keys while it is the selected object, before anybody else; it takes out those that it uses.</summary>
public interface IKeyed
{
    void OnKeys(Input input);
}

/// <summary>Can be dragged. It may refuse at the begin: then an element above it gets the drag.</summary>
public interface IDraggable
{
    /// <summary>Whether it is too early to say who gets the drag: everybody is asked again in the next step.</summary>
    bool IsUndecided(Pointer pointer) => false;

    /// <summary>Whether it now wants the drag that another element above it has.</summary>
    bool TakesOver(Pointer pointer) => false;

    /// <summary>Units a second: what glides faster brings other things under a finger than the player has aimed at.</summary>
    const float TooFastToAim = 200;

    /// <summary>A finger went down on it: what glides stops.</summary>
    /// <returns>Whether it was too fast for a tap on anything that it carries.</returns>
    bool OnTouched() => false;

    bool OnDragBegin(Pointer pointer);

    void OnDrag(Pointer pointer);

    void OnDragEnd(Pointer pointer);
}

/// <summary>Hears when something is dropped on it.</summary>
public interface IDropTarget
{
    void OnDrop(Pointer pointer);
}

/// <summary>Hears the mouse wheel over it; returns whether it used it.</summary>
public interface IWheelable
{
    bool OnWheel(float notches);
}

/// <summary>Hears when it becomes the one selected object, and when it is no longer.</summary>
public interface ISelectable
{
    void OnSelected(bool isSelected);
}
