namespace Vantor.Tutorial;

/// <summary>An object at which tutorials point, which is set by a scene.</summary>
public interface ISetTarget
{
    void SetTarget(TargetReferencesSettings reference);
}
