namespace Oskel.Transition;

/// <summary>Moves an element between two positions.</summary>
public class MoveTransition : TweenTransition
{
    /// <summary>Two objects that mark the hidden and the shown position.</summary>
    public SceneObject?[] moveRefs = new SceneObject?[2];

    protected override void Apply(bool doEnable, bool animated)
    {
        var destination = (doEnable ? moveRefs[1] : moveRefs[0])!;
        if (animated)
            MoveTo(destination);
        else
            Element.Position = destination.Position;
    }

    /// <summary>Sets both the hidden and the shown position to the element's current position. The caller then changes one of them.</summary>
    public void CreateOrResetMoveReferences() => moveRefs.MoveMarkersTo(Element, Object);
}
