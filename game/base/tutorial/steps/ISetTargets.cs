namespace Vantor.Tutorial;

/// <summary>A tutorial step that gets its target objects from a scene.</summary>
public interface ISetTargets
{
    void SetTargets(List<TargetReferencesSettings> references);
}

/// <summary>A tutorial step that gets its target objects from a scene, with the id of the dialogue line during which these objects are highlighted.</summary>
public interface ISetTargetReference
{
    void SetTargetReference(TargetReferenceTutorial reference);
}
