namespace Oskel.Transition;

/// <summary>Moves an element between two marked places.</summary>
public class MoveTransition : TweenTransition
{
    /// <summary>The places when hidden and when shown.</summary>
    public SceneObject?[] moveRefs = new SceneObject?[2];

    protected override void Apply(bool doEnable, bool animated)
    {
        var mark = moveRefs[doEnable ? 1 : 0]!;
        if (animated)
            MoveTo(mark);
        else
            Element.Position = mark.Position;
    }

    /// <summary>Marks the element's present place as both ends; the layout then moves one of them.</summary>
    public void CreateOrResetMoveReferences() => moveRefs.MarkPlaceOf(Element, Object);
}
