namespace Vantor.Interaction;

/// <summary>Implemented by components whose object is touched through several other objects.
/// For example, a building lot is touched through its ground and its building.</summary>
public interface IHasTouchableParts
{
    IEnumerable<SceneObject> TouchableParts { get; }
}
