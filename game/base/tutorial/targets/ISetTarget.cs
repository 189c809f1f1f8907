namespace Vantor.Tutorial;

/// <summary>A target whose object is set by a scene.</summary>
public interface ISetTarget
{
    void SetTarget(TargetReferencesSettings reference);
}
