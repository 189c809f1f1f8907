namespace Engine;

/// <summary>A named set of root objects that are loaded and unloaded together.</summary>
public sealed class Scene(string name)
{
    bool isActive = true;

    public string Name { get; } = name;
    public IReadOnlyList<SceneObject> Roots => RootList;
    public bool IsLoaded { get; internal set; }

    /// <summary>False to switch off all objects of the scene. This doesn't change <see cref="SceneObject.IsActiveSelf"/> of its root objects.</summary>
    public bool IsActive
    {
        get => isActive;
        set
        {
            if (isActive == value)
                return;

            isActive = value;

            // copies the list, because components that begin or end their work may add and remove objects
            foreach (var root in RootList.ToArray())
                root.UpdateActivity();
        }
    }

    /// <summary>The same list as <see cref="Roots"/>, for code that changes it, or that runs through it without allocating memory.</summary>
    internal List<SceneObject> RootList { get; } = [];
}
