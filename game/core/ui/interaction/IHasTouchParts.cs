namespace Vantor.Interaction;

/// <summary>Implemented by components whose object is touched through several other objects, such as a lot through its ground and its building.</summary>
public interface IHasTouchParts
{
    IEnumerable<SceneObject> TouchParts { get; }
}
