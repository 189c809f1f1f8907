namespace Vantor.Interaction;

/// <summary>An object that can be touched through several other objects, which stand for it.</summary>
public interface IHasTouchParts
{
    IEnumerable<SceneObject> TouchParts { get; }
}
