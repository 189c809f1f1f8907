namespace Vantor.Tutorial;

/// <summary>A tutorial step that points at objects, which it gets from a scene.</summary>
public interface ISetTargets
{
    void SetTargets(List<TargetReferencesSettings> references);
}

/// <summary>
/// A tutorial step that points at objects, which it gets from a scene. In a conversation, these objects are highlighted during one of its lines.
/// </summary>
public interface ISetTargetReference
{
    void SetTargetReference(TargetReferenceTutorial reference);
}
