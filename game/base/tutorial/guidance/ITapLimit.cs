namespace Vantor;

/// <summary>A place where guides leave nothing but some objects to be tapped. It is found by itself.</summary>
public interface ITapLimit
{
    void Add(SceneObject target);

    void Remove(SceneObject target);
}
