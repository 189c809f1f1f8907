namespace Vantor.Interaction;

/// <summary>A thing that is used through several objects: what a finger may meet instead of the thing itself.</summary>
public interface ITouchParts
{
    IEnumerable<SceneObject> TouchParts { get; }
}
