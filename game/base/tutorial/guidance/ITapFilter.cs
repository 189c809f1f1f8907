namespace Vantor;

/// <summary>Limits taps in one part of the game to the objects at which the tutorial points. Implementations are found by reflection.</summary>
public interface ITapFilter
{
    /// <summary>Called when the tutorial begins to point at an object. From then on, only taps on allowed objects may have an effect.</summary>
    void AddAllowedTarget(SceneObject target);

    /// <summary>Called when the tutorial no longer points at the object. When no allowed object is left, all taps have an effect again.</summary>
    void RemoveAllowedTarget(SceneObject target);
}
