namespace Engine;

/// <summary>A node in a scene. It has a place in the world, children in a certain order, and components that give it behaviour.</summary>
/// <remarks>After it is destroyed, its members do nothing, except that adding a component throws an exception.
/// <see cref="DestroyableExtensions.NullIfDestroyed{T}(T)"/> turns a reference to a destroyed object into null.</remarks>
public sealed partial class SceneObject : IDestroyable
{
    readonly List<SceneObject> children = [];
    readonly List<Component> components = [];

    /// <summary>Creates an object under a parent. Without a parent, it becomes a root of the scene that is being built, or else of the active scene.</summary>
    /// <param name="rect">True for an interface object. Objects below an interface object always are interface objects too.</param>
    public SceneObject(string name, SceneObject? parent = null, bool rect = false)
    {
        Name = name;
        var isInterfaceObject = rect || parent?.Rect is not null;
        if (isInterfaceObject)
            Rect = new AnchoredRect(this);

        if (parent is null)
        {
            World = World.Current;
            Scene = World.Scenes.SceneForNewObjects;
        }
        else
        {
            World = parent.World;
            Scene = parent.Scene;
            Layer = parent.Layer;
        }

        Attach(parent);
        isActiveInHierarchy = IsParentActive;
    }

    public World World { get; }
    public string Name { get; set; }
    public string Tag { get; set; } = "";

    /// <summary>The number of this object's layer, from 0 to 31. Cameras and rays can be limited to certain layers.</summary>
    public int Layer { get; set; }

    /// <summary>The rectangle of an interface object; null for all other objects.</summary>
    public AnchoredRect? Rect { get; }

    /// <summary>The scene that this object belongs to.</summary>
    public Scene Scene { get; private set; }

    public SceneObject? Parent { get; private set; }
    public IReadOnlyList<SceneObject> Children => children;
    public IReadOnlyList<Component> Components => components;
    public bool IsDestroyed { get; private set; }

    /// <summary>The names from the root down to this object, joined by "/".</summary>
    public string Path => Parent is null ? Name : $"{Parent.Path}/{Name}";

    // the same lists as Children and Components; loops through them allocate no memory
    internal List<SceneObject> ChildList => children;
    internal List<Component> ComponentList => components;

    /// <summary>The position among the parent's children. It determines the order of layout and drawing.</summary>
    public int SiblingIndex
    {
        get => Siblings.IndexOf(this);
        set
        {
            if (IsDestroyed)
                return;

            var siblings = Siblings;
            siblings.Remove(this);
            siblings.Insert(Math.Clamp(value, 0, siblings.Count), this);
            Parent?.ReportLayoutChange();
        }
    }

    /// <summary>The list that contains this object: the parent's children, or the roots of the scene.</summary>
    List<SceneObject> Siblings => Parent?.children ?? Scene.RootList;

    public void SetAsFirstSibling() => SiblingIndex = 0;

    public void SetAsLastSibling() => SiblingIndex = int.MaxValue;

    /// <summary>Moves this object and all below it to another parent. Without a parent, it becomes a root of its scene.</summary>
    /// <param name="keepWorld">True if the object keeps its position, rotation and scale in the world; false if it keeps those relative to its parent.</param>
    public void SetParent(SceneObject? parent, bool keepWorld = true)
    {
        if (IsDestroyed || parent == Parent || parent is { IsDestroyed: true })
            return;

        if (parent is not null && parent.IsInBranchOf(this))
            throw new InvalidOperationException($"{Path} can't move into its own branch");

        var worldPosition = Position;
        var worldRotation = Rotation;
        var worldScale = WorldScale;

        Detach();
        Attach(parent);
        InvalidatePlacement();
        if (keepWorld)
        {
            Rotation = worldRotation;
            WorldScale = worldScale;
            Position = worldPosition;
        }

        UpdateActivity();
    }

    /// <summary>Returns true if this object is the given one, or anywhere below it.</summary>
    bool IsInBranchOf(SceneObject top)
    {
        for (var sceneObject = this; sceneObject is not null; sceneObject = sceneObject.Parent)
            if (sceneObject == top)
                return true;
        return false;
    }

    /// <summary>Keeps this object alive when its scene is unloaded. It becomes a root of the persistent scene.</summary>
    public void KeepAcrossScenes()
    {
        if (IsDestroyed)
            return;

        // only an object without a parent can move to another scene
        if (Parent is not null)
            SetParent(null);
        MoveTo(World.Scenes.Persistent);
    }

    /// <summary>Moves a root object into another scene. Does nothing for objects that have a parent.</summary>
    public void MoveTo(Scene scene)
    {
        if (IsDestroyed || Parent is not null || scene == Scene)
            return;

        Detach();
        SetSceneOfBranch(scene);
        Attach(null);
        UpdateActivity();
    }

    /// <summary>Raised once, after this object was destroyed.</summary>
    public event Action? Destroyed;

    /// <summary>Destroys this object, its components and all objects below it immediately.</summary>
    public void Destroy()
    {
        if (IsDestroyed)
            return;

        // components stop working before any of them is destroyed
        IsActiveSelf = false;
        DestroyChildren();

        for (var index = components.Count - 1; index >= 0; index--)
            components[index].DestroyInPlace();
        components.Clear();

        IsDestroyed = true;
        Detach();
        Destroyed?.Invoke();
    }

    void DestroyChildren()
    {
        while (children.Count > 0)
        {
            var lastChild = children[^1];
            lastChild.Destroy();

            // makes sure that the loop ends, even if the child hasn't removed itself from the list
            var isStillInList = children.Count > 0 && children[^1] == lastChild;
            if (isStillInList)
                children.RemoveAt(children.Count - 1);
        }
    }

    /// <summary>Makes this object the last child of a parent. Without a parent, it becomes the last root of its scene.</summary>
    void Attach(SceneObject? parent)
    {
        Parent = parent;
        if (parent is not null)
            SetSceneOfBranch(parent.Scene);
        Siblings.Add(this);
        parent?.ReportLayoutChange();
    }

    /// <summary>Removes this object from its parent, or from the roots of its scene.</summary>
    void Detach()
    {
        Siblings.Remove(this);
        Parent?.ReportLayoutChange();
        Parent = null;
    }

    void SetSceneOfBranch(Scene scene)
    {
        Scene = scene;
        foreach (var child in children)
            child.SetSceneOfBranch(scene);
    }

    /// <summary>Requests that layouts are calculated again, if this is an interface object.</summary>
    void ReportLayoutChange()
    {
        if (Rect is not null)
            World.Ui.ReportLayoutChange();
    }

    // --- components

    /// <summary>Adds a component. <paramref name="configure"/> sets its properties before <see cref="Component.OnCreated"/> is called.</summary>
    public T Add<T>(Action<T>? configure = null) where T : Component, new()
    {
        var component = new T();
        AddInactive(component);
        configure?.Invoke(component);
        World.UpdateActivity(component);
        return component;
    }

    /// <summary>Adds a component that the caller has created.</summary>
    public void AddExisting(Component component)
    {
        AddInactive(component);
        World.UpdateActivity(component);
    }

    /// <summary>Adds a component that doesn't work yet. <see cref="World.UpdateActivity"/> must be called afterwards.</summary>
    void AddInactive(Component component)
    {
        if (IsDestroyed)
            throw new InvalidOperationException($"{Name} is destroyed and takes no component");

        component.Object = this;
        components.Add(component);
    }

    internal void Remove(Component component) => components.Remove(component);

    /// <summary>Returns the first component of a type on this object, or null.</summary>
    public T? Get<T>() where T : class
    {
        foreach (var component in components)
            if (component is T found)
                return found;
        return null;
    }

    /// <summary>Returns the nearest component of a type on this object or above it, or null.</summary>
    public T? GetInParents<T>() where T : class
    {
        for (var sceneObject = this; sceneObject is not null; sceneObject = sceneObject.Parent)
            if (sceneObject.Get<T>() is { } found)
                return found;
        return null;
    }

    /// <summary>Returns the first component of a type on this object or below it, in drawing order, or null.</summary>
    public T? GetInBranch<T>(bool withInactive = false) where T : class
    {
        if (!withInactive && !IsActiveInHierarchy)
            return null;
        if (Get<T>() is { } own)
            return own;

        foreach (var child in children)
            if (child.GetInBranch<T>(withInactive) is { } found)
                return found;
        return null;
    }

    /// <summary>Returns all components of a type on this object and below it, in drawing order. If <paramref name="results"/> is given, adds them to that
    /// list and returns it.</summary>
    public List<T> GetAllInBranch<T>(bool withInactive = false, List<T>? results = null) where T : class
    {
        results ??= [];
        if (!withInactive && !IsActiveInHierarchy)
            return results;

        foreach (var component in components)
            if (component is T found)
                results.Add(found);
        foreach (var child in children)
            child.GetAllInBranch(withInactive, results);
        return results;
    }

    /// <summary>Returns the object with this name below this one, or null. Checks the direct children first.</summary>
    public SceneObject? Find(string name)
    {
        foreach (var child in children)
            if (child.Name == name)
                return child;

        foreach (var child in children)
            if (child.Find(name) is { } found)
                return found;
        return null;
    }

    public override string ToString() => IsDestroyed ? $"{Name} (destroyed)" : Path;
}
