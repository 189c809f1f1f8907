namespace Oskel.UI.Components;

/// <summary>Creates the rows of a simple list, and destroys them together.</summary>
public class UIListHolderComponent : Component
{
    public List<SceneObject> objects = [];

    public T Spawn<T>(PooledTemplate<T> template) where T : Component
    {
        var row = template.Take(Object);
        objects.Add(row.Object);
        return row;
    }

    public void Clear()
    {
        foreach (var row in objects)
            row.Destroy();
        objects = [];
    }

    public List<SceneObject> GetList() => objects;
}
