namespace Vantor.Tutorial;

/// <summary>A tutorial target that gets its object from a scene.</summary>
public interface ISetTarget
{
    void SetTarget(TargetReferencesSettings reference);
}
