namespace Vantor.Tutorial;

/// <summary>A tutorial step that points at objects, which it gets from a scene.</summary>
public interface ISetTargets
{
    /// <summary>Called when a scene sends the objects, which can be long before the step starts.
    /// They can be sent again when the scene is built again.</summary>
    void SetTargets(List<TargetReferencesSettings> references);
}

/// <summary>
/// A tutorial step that points at objects, which it gets from a scene. In a conversation, these objects are highlighted during one of its lines.
/// </summary>
public interface ISetTargetReference
{
    /// <summary>Called when a scene sends the objects, which can be long before the step starts. Replaces the objects that were sent earlier.</summary>
    void SetTargetReference(TargetReferenceTutorial reference);
}
