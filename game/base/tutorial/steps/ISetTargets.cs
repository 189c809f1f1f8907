namespace Vantor.Tutorial;

/// <summary>A step to which a scene passes target objects.</summary>
public interface ISetTargets
{
    void SetTargets(List<TargetReferencesSettings> references);
}

/// <summary>A step to which a scene passes target objects together with the names of the step and the dialogue line.</summary>
public interface ISetTargetReference
{
    void SetTargetReference(TargetReferenceTutorial reference);
}
