namespace Vantor;

/// <summary>Moves an element between two marked places and calls what is bound to the start of each way.</summary>
public class CustomMoveTransition : TweenTransition
{
    public enum TypeTransition
    {
        /// <summary>In the world.</summary>
        Wolrd = 0,

        /// <summary>In the parent's space.</summary>
        Local = 1,
    }

    public TypeTransition typeTransition;

    /// <summary>The places when hidden and when shown.</summary>
    public SceneObject?[] moveRefs = new SceneObject?[2];

    public CallbackList onEnterTransition = new();
    public CallbackList onExitTransition = new();

    protected override void Apply(bool doEnable, bool animated)
    {
        var mark = moveRefs[doEnable ? 1 : 0]!;
        switch (typeTransition)
        {
            case TypeTransition.Wolrd when animated:
                MoveTo(mark);
                break;
            case TypeTransition.Wolrd:
                Element.Position = mark.Position;
                break;
            case TypeTransition.Local when animated:
                Run(() => Element.LocalPosition, mark.LocalPosition, value => Element.LocalPosition = value, Vector3.Lerp);
                break;
            case TypeTransition.Local:
                Element.LocalPosition = mark.LocalPosition;
                break;
            default:
                if (animated)
                    throw new InvalidOperationException($"{this} can't move by {typeTransition}");
                break;
        }
        (doEnable ? onEnterTransition : onExitTransition).Invoke();
    }

    /// <summary>Marks the element's present place where a mark is missing, and moves the others there.</summary>
    public void CreateOrResetMoveReferences() => moveRefs.MarkPlaceOf(Element, Object);
}
