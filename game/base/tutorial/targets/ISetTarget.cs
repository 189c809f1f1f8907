namespace Vantor.Tutorial;

/// <summary>A target whose object is handed over by its scene.</summary>
public interface ISetTarget
{
    void SetTarget(TargetReferencesSettings reference);
}
