namespace Vantor.Tutorial;

/// <summary>A tutorial step that gets its target objects from a scene.</summary>
public interface ISetTargets
{
    void SetTargets(List<TargetReferencesSettings> references);
}

/// <summary>A tutorial step that gets its target objects from a scene, together with the id of the dialogue line that points at them.</summary>
public interface ISetTargetReference
{
    void SetTargetReference(TargetReferenceTutorial reference);
}
