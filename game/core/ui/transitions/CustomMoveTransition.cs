namespace Vantor;

/// <summary>Moves an element between two positions, and invokes a callback when the movement starts.</summary>
public class CustomMoveTransition : TweenTransition
{
    public TypeTransition typeTransition;

    /// <summary>Two objects that mark the hidden and the shown position.</summary>
    public SceneObject?[] moveRefs = new SceneObject?[2];

    public CallbackList onEnterTransition = new();
    public CallbackList onExitTransition = new();

    protected override void Apply(bool doEnable, bool animated)
    {
        var destination = (doEnable ? moveRefs[1] : moveRefs[0])!;
        if (animated)
            StartMovement(destination);
        else if (typeTransition == TypeTransition.Wolrd)
            Element.Position = destination.Position;
        else if (typeTransition == TypeTransition.Local)
            Element.LocalPosition = destination.LocalPosition;

        var callbacks = doEnable ? onEnterTransition : onExitTransition;
        callbacks.Invoke();
    }

    void StartMovement(SceneObject destination)
    {
        switch (typeTransition)
        {
            case TypeTransition.Wolrd:
                MoveTo(destination);
                break;
            case TypeTransition.Local:
                StartTween(() => Element.LocalPosition, destination.LocalPosition, value => Element.LocalPosition = value, Vector3.Lerp);
                break;
            default:
                throw new InvalidOperationException($"{this} can't move by {typeTransition}");
        }
    }

    /// <summary>Sets both the hidden and the shown position to the element's current position. The caller then changes one of them.</summary>
    public void CreateOrResetMoveReferences() => moveRefs.MoveMarkersTo(Element, Object);

    public enum TypeTransition
    {
        /// <summary>Uses world positions.</summary>
        Wolrd = 0,

        /// <summary>Uses positions relative to the parent.</summary>
        Local = 1,
    }
}
