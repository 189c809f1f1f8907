namespace Vantor.Tutorial;

/// <summary>A target whose object is passed by a scene.</summary>
public interface ISetTarget
{
    void SetTarget(TargetReferencesSettings reference);
}
