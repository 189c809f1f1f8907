namespace Vantor;

/// <summary>Limits taps in one part of the game to the objects at which the tutorial points. Implementations are found by reflection.</summary>
public interface ITapFilter
{
    void Add(SceneObject target);

    void Remove(SceneObject target);
}
