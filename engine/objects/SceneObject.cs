namespace Engine;

/// <summary>A named thing in a scene: a place in the world, children in order, and components that give it behaviour.</summary>
/// <remarks>Once destroyed its members do nothing; <see cref="Lifetime.OrNone{T}(T)"/> turns such a reference into null.</remarks>
public sealed partial class SceneObject : ILifetime
{
    readonly List<SceneObject> children = [];
    readonly List<Component> components = [];

    /// <summary>Creates an object under a parent or, without one, as a root of the scene being built or of the active scene.</summary>
    public SceneObject(string name, SceneObject? parent = null, bool rect = false)
    {
        Name = name;
        if (rect || parent?.Rect is not null)
            Rect = new Rect(this);
        World = parent?.World ?? World.Current;
        if (parent is null)
            Scene = World.Scenes.Target;
        else
            Layer = parent.Layer;
        Attach(parent, int.MaxValue);
        activeInHierarchy = parent?.activeInHierarchy ?? Scene!.IsActive;
    }

    public World World { get; }
    public string Name { get; set; }
    public string Tag { get; set; } = "";

    /// <summary>Which cameras and rays see this object: a number from 0 to 31.</summary>
    public int Layer { get; set; }

    /// <summary>The anchored rectangle of an interface object; null for everything else.</summary>
    public Rect? Rect { get; }

    /// <summary>The scene whose branch this object stands in.</summary>
    public Scene? Scene { get; private set; }

    public SceneObject? Parent { get; private set; }
    public IReadOnlyList<SceneObject> Children => children;
    public IReadOnlyList<Component> Components => components;
    public bool IsDestroyed { get; private set; }

    /// <summary>The names from the root down to this object, joined by "/".</summary>
    public string Path => Parent is null ? Name : $"{Parent.Path}/{Name}";

    internal List<SceneObject> ChildList => children;
    internal List<Component> ComponentList => components;

    /// <summary>Position among its siblings, which is layout order and drawing order.</summary>
    public int SiblingIndex
    {
        get => Siblings?.IndexOf(this) ?? 0;
        set
        {
            if (Siblings is not { } siblings || IsDestroyed)
                return;
            siblings.Remove(this);
            siblings.Insert(Math.Clamp(value, 0, siblings.Count), this);
            Parent?.ChildrenChanged();
        }
    }

    List<SceneObject>? Siblings => Parent?.children ?? Scene?.RootList;

    public void SetAsFirstSibling() => SiblingIndex = 0;

    public void SetAsLastSibling() => SiblingIndex = int.MaxValue;

    /// <summary>Moves this branch under another parent (null: to the roots of its scene), keeping its place on screen or its numbers.</summary>
    public void SetParent(SceneObject? parent, bool keepWorld = true)
    {
        if (IsDestroyed || parent == Parent || parent is { IsDestroyed: true })
            return;
        for (var above = parent; above is not null; above = above.Parent)
            if (above == this)
                throw new InvalidOperationException($"{Path} can't move into its own branch");
        var (position, rotation, scale) = (Position, Rotation, WorldScale);
        Detach();
        Attach(parent, int.MaxValue);
        MarkMoved();
        if (keepWorld)
        {
            Rotation = rotation;
            WorldScale = scale;
            Position = position;
        }
        RefreshActive();
    }

    /// <summary>Lets this root live on when its scene is unloaded.</summary>
    public void KeepAcrossScenes()
    {
        if (IsDestroyed)
            return;
        if (Parent is not null)
            SetParent(null);
        MoveTo(World.Scenes.Persistent);
    }

    /// <summary>Moves a root into another scene.</summary>
    public void MoveTo(Scene scene)
    {
        if (IsDestroyed || Parent is not null || scene == Scene)
            return;
        Detach();
        Scene = scene;
        Attach(null, int.MaxValue);
        RefreshActive();
    }

    /// <summary>Called once when this object has been destroyed.</summary>
    public event Action? Ended;

    /// <summary>Ends this object, its branch and all their work, at once.</summary>
    public void Destroy()
    {
        if (IsDestroyed)
            return;
        ActiveSelf = false;
        while (children.Count > 0)
        {
            var last = children[^1];
            last.Destroy();
            if (children.Count > 0 && children[^1] == last)
                children.RemoveAt(children.Count - 1);
        }
        for (var index = components.Count - 1; index >= 0; index--)
            components[index].End();
        components.Clear();
        IsDestroyed = true;
        Detach();
        Ended?.Invoke();
    }

    void Attach(SceneObject? parent, int index)
    {
        Parent = parent;
        if (parent is not null)
            SetSceneOfBranch(parent.Scene);
        var siblings = Siblings!;
        siblings.Insert(Math.Min(index, siblings.Count), this);
        if (parent is null)
            SetSceneOfBranch(Scene);
        else
            parent.ChildrenChanged();
    }

    void Detach()
    {
        Siblings?.Remove(this);
        Parent?.ChildrenChanged();
        Parent = null;
    }

    void SetSceneOfBranch(Scene? scene)
    {
        Scene = scene;
        foreach (var child in children)
            child.SetSceneOfBranch(scene);
    }

    void ChildrenChanged()
    {
        if (Rect is not null)
            World.Ui.NoteLayoutChange();
    }

    // --- components

    /// <summary>Adds a component; <paramref name="fill"/> sets its fields before it is created.</summary>
    public T Add<T>(Action<T>? fill = null) where T : Component, new()
    {
        var component = new T();
        Add(component);
        fill?.Invoke(component);
        World.Begin(component);
        return component;
    }

    /// <summary>Adds a component that was made elsewhere.</summary>
    public void Take(Component made)
    {
        Add(made);
        World.Begin(made);
    }

    void Add(Component component)
    {
        if (IsDestroyed)
            throw new InvalidOperationException($"{Name} is destroyed and takes no component");
        component.Object = this;
        components.Add(component);
    }

    internal void Remove(Component component) => components.Remove(component);

    public T? Get<T>() where T : class
    {
        foreach (var component in components)
            if (component is T found)
                return found;
        return null;
    }

    /// <summary>The nearest component of a kind on this object or above it.</summary>
    public T? GetInParents<T>() where T : class
    {
        for (var at = this; at is not null; at = at.Parent)
            if (at.Get<T>() is { } found)
                return found;
        return null;
    }

    /// <summary>The first component of a kind on this object or below it, in drawing order.</summary>
    public T? GetInBranch<T>(bool withInactive = false) where T : class
    {
        if (!withInactive && !ActiveInHierarchy)
            return null;
        if (Get<T>() is { } own)
            return own;
        foreach (var child in children)
            if (child.GetInBranch<T>(withInactive) is { } found)
                return found;
        return null;
    }

    /// <summary>Collects every component of a kind on this object and below it, in drawing order.</summary>
    public List<T> GetAllInBranch<T>(bool withInactive = false, List<T>? into = null) where T : class
    {
        into ??= [];
        if (!withInactive && !ActiveInHierarchy)
            return into;
        foreach (var component in components)
            if (component is T found)
                into.Add(found);
        foreach (var child in children)
            child.GetAllInBranch(withInactive, into);
        return into;
    }

    /// <summary>The object with this name in the branch below, nearest first.</summary>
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
