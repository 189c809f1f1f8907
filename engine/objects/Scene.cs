namespace Engine;

/// <summary>A named set of root objects that are loaded and unloaded together.</summary>
public sealed class Scene(string name)
{
    bool isActive = true;

    public string Name { get; } = name;
    public IReadOnlyList<SceneObject> Roots => RootList;
    public bool IsLoaded { get; internal set; }

    /// <summary>False switches off all objects of the scene. Each root keeps its own <see cref="SceneObject.IsActiveSelf"/>.</summary>
    public bool IsActive
    {
        get => isActive;
        set
        {
            if (isActive == value)
                return;
            isActive = value;
            foreach (var root in RootList.ToArray())
                root.RefreshActive();
        }
    }

    internal List<SceneObject> RootList { get; } = [];
}
