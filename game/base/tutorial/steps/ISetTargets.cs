namespace Vantor.Tutorial;

/// <summary>A step that works on objects which their scene hands over.</summary>
public interface ISetTargets
{
    void SetTargets(List<TargetReferencesSettings> references);
}

/// <summary>The same with the name of the step and its line.</summary>
public interface ISetTargetReference
{
    void SetTargetReference(TargetReferenceTutorial reference);
}
