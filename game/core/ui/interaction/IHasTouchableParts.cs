namespace Vantor.Interaction;

/// <summary>Implemented by components whose object is touched through several other objects, such as a lot through its ground and its building.</summary>
public interface IHasTouchableParts
{
    IEnumerable<SceneObject> TouchableParts { get; }
}
