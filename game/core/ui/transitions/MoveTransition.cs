namespace Oskel.Transition;

/// <summary>Moves an element between two positions.</summary>
public class MoveTransition : TweenTransition
{
    /// <summary>Two objects that mark the hidden and the shown position.</summary>
    public SceneObject?[] moveRefs = new SceneObject?[2];

    protected override void Apply(bool doEnable, bool animated)
    {
        var mark = moveRefs[doEnable ? 1 : 0]!;
        if (animated)
            MoveTo(mark);
        else
            Element.Position = mark.Position;
    }

    /// <summary>Sets the hidden and the shown position to the element's current one. The caller then moves one of them.</summary>
    public void CreateOrResetMoveReferences() => moveRefs.MoveMarksTo(Element, Object);
}
