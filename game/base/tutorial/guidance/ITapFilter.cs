namespace Vantor;

/// <summary>Limits taps in one part of the game to the objects at which the tutorial points. Implementations are found by reflection.</summary>
public interface ITapFilter
{
    void AddAllowedTarget(SceneObject target);

    void RemoveAllowedTarget(SceneObject target);
}
