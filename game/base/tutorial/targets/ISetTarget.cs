namespace Vantor.Tutorial;

/// <summary>A target of the tutorial. A scene sets the object at which it points.</summary>
public interface ISetTarget
{
    void SetTarget(TargetReferencesSettings reference);
}
