namespace Vantor.Tutorial;

/// <summary>An object at which tutorials point, which is set by a scene.</summary>
public interface ISetTarget
{
    /// <summary>Called when a scene sends the object, which can be long before the tutorial points at it.</summary>
    void SetTarget(TargetReferencesSettings reference);
}
