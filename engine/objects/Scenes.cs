namespace Engine;

/// <summary>The scenes of a world. Each is registered under a name with a function that builds it, and can then be loaded and unloaded.</summary>
public sealed class Scenes
{
    readonly World world;
    readonly Dictionary<string, Func<Scene, IEnumerator?>> builders = [];
    readonly List<Scene> loaded = [];
    readonly List<SceneLoadOperation> loads = [];
    Scene? sceneBeingBuilt;

    internal Scenes(World world)
    {
        this.world = world;
        Persistent = new Scene("Persistent") { IsLoaded = true };
        Active = Persistent;
    }

    /// <summary>The scene for objects that stay when other scenes are unloaded.</summary>
    public Scene Persistent { get; }

    /// <summary>The scene to which new objects without a parent are added.</summary>
    public Scene Active { get; set; }

    public IReadOnlyList<Scene> Loaded => loaded;

    /// <summary>True while a requested scene isn't loaded yet.</summary>
    public bool IsLoading => loads.Exists(static load => !load.IsDone);

    internal Scene SceneForNewObjects => sceneBeingBuilt ?? Active;

    /// <summary>Registers a scene under a name. The builder can return a routine that continues to build over several frames, or null.</summary>
    public void Register(string name, Func<Scene, IEnumerator?> build) => builders[name] = build;

    public void Register(string name, Action<Scene> build) => Register(name, scene =>
    {
        build(scene);
        return null;
    });

    /// <summary>The names of all registered scenes.</summary>
    public IEnumerable<string> Names => builders.Keys;

    /// <summary>Returns the loaded scene with this name, or null. If several have this name, returns the one that was loaded last.</summary>
    public Scene? Find(string name) => loaded.FindLast(scene => scene.Name == name);

    /// <summary>Loads a scene. The loading begins when routines run next, which can still be in the current step. Unless <paramref name="additive"/> is
    /// true, all other scenes are unloaded first.</summary>
    public SceneLoadOperation Load(string name, bool additive = false)
    {
        var load = new SceneLoadOperation(name);
        loads.RemoveAll(static earlierLoad => earlierLoad.IsDone);
        loads.Add(load);
        world.Routines.Start(RunLoad(load, additive));
        return load;
    }

    IEnumerator RunLoad(SceneLoadOperation load, bool additive)
    {
        // lets the caller finish before other scenes are unloaded
        yield return null;

        if (!builders.TryGetValue(load.SceneName, out var build))
        {
            load.Fail(new InvalidOperationException($"There is no scene \"{load.SceneName}\""));
            yield break;
        }

        if (!additive)
            UnloadAll();

        var scene = new Scene(load.SceneName) { IsActive = false };
        yield return BuildAllParts(scene, load, build);
        if (load.Failure is not null)
        {
            DestroyRoots(scene);
            yield break;
        }

        load.Progress = SceneLoadOperation.ProgressWhenBuilt;
        while (!load.IsActivationAllowed)
            yield return null;

        Activate(scene, isOnlyScene: !additive);
        load.Complete(scene);
    }

    /// <summary>Lets the builder create the first part of a scene. If the builder returns a routine, this creates further parts over several frames.</summary>
    IEnumerator BuildAllParts(Scene scene, SceneLoadOperation load, Func<Scene, IEnumerator?> build)
    {
        var furtherParts = BuildPart(scene, load, () => build(scene));
        while (furtherParts is not null)
        {
            var hasBuiltPart = BuildPart(scene, load, furtherParts.MoveNext);
            if (!hasBuiltPart)
                yield break;

            load.CountBuiltPart();
            yield return furtherParts.Current;
        }
    }

    /// <summary>Calls a function that builds a part of a scene, and returns its result. If the function throws, the loading fails, and the result is null or
    /// false.</summary>
    T? BuildPart<T>(Scene scene, SceneLoadOperation load, Func<T> buildPart)
    {
        // new objects without a parent are added to this scene
        var previousScene = sceneBeingBuilt;
        sceneBeingBuilt = scene;
        try
        {
            using (world.DelayComponentCreation())
                return buildPart();
        }
        catch (Exception failure)
        {
            load.Fail(failure);
            return default;
        }
        finally
        {
            sceneBeingBuilt = previousScene;
        }
    }

    /// <summary>Adds a scene that has been built to the loaded scenes, and shows its objects.</summary>
    void Activate(Scene scene, bool isOnlyScene)
    {
        scene.IsLoaded = true;
        loaded.Add(scene);
        if (isOnlyScene || Active == Persistent)
            Active = scene;
        using (world.DelayComponentCreation())
            scene.IsActive = true;
    }

    /// <summary>Unloads a scene when routines run next, which can still be in the current step. The result is false if no scene with this name is
    /// loaded.</summary>
    public Task<bool> Unload(string name)
    {
        var scene = Find(name);
        return scene is null ? Task.FromResult(false) : Unload(scene);
    }

    /// <summary>Unloads a scene when routines run next, which can still be in the current step. The result is false if the scene isn't loaded any
    /// more.</summary>
    public Task<bool> Unload(Scene scene)
    {
        if (!scene.IsLoaded)
            return Task.FromResult(false);

        var completion = new TaskCompletionSource<bool>(TaskCreationOptions.RunContinuationsAsynchronously);
        world.Routines.Start(UnloadAndFreeMemory());
        return completion.Task;

        IEnumerator UnloadAndFreeMemory()
        {
            // lets the caller, which may be part of this scene, finish first
            yield return null;
            var wasLoaded = UnloadNow(scene);
            completion.SetResult(wasLoaded);

            // takes so long that it gets a frame of its own; the player doesn't notice it, because the screen is covered while scenes change
            yield return null;
            world.Window?.FreeMemory();
        }
    }

    /// <summary>Destroys all objects of a scene. Returns false if the scene was already unloaded.</summary>
    bool UnloadNow(Scene scene)
    {
        var wasLoaded = loaded.Remove(scene);
        if (!wasLoaded)
            return false;

        scene.IsLoaded = false;
        DestroyRoots(scene);

        // the destroyed objects may have been the last that used certain models
        world.RenderScene.RemoveUnusedMeshes();
        ModelLibrary.Shared.ReleaseUnused();

        if (Active == scene)
            Active = loaded.LastOrDefault() ?? Persistent;
        return true;
    }

    /// <summary>Unloads all scenes except <see cref="Persistent"/>.</summary>
    void UnloadAll()
    {
        foreach (var scene in loaded.ToArray())
            UnloadNow(scene);
    }

    static void DestroyRoots(Scene scene)
    {
        // a destroyed object removes itself from the list
        while (scene.RootList.Count > 0)
            scene.RootList[^1].Destroy();
    }

    internal void DestroyAll()
    {
        UnloadAll();
        DestroyRoots(Persistent);
    }

    // --- finding things in all loaded scenes

    /// <summary>The root objects of all loaded scenes, then those that are kept across scenes, and last those of a scene that is still being
    /// built.</summary>
    IEnumerable<SceneObject> AllRoots
    {
        get
        {
            var scenes = loaded.Append(Persistent);
            if (sceneBeingBuilt is not null)
                scenes = scenes.Append(sceneBeingBuilt);
            return scenes.SelectMany(static scene => scene.RootList);
        }
    }

    /// <summary>Returns the first component of a type, or null. Searches the loaded scenes in drawing order, then the objects that are kept across scenes, and
    /// last a scene that is still being built.</summary>
    public T? Find<T>(bool withInactive = false) where T : class
    {
        // uses plain loops, which allocate no memory, because this may be called in every frame
        foreach (var scene in loaded)
            if (FindInScene(scene) is { } found)
                return found;
        return FindInScene(Persistent) ?? FindInScene(sceneBeingBuilt);

        T? FindInScene(Scene? scene)
        {
            if (scene is null)
                return null;

            foreach (var root in scene.RootList)
                if (root.GetInBranch<T>(withInactive) is { } found)
                    return found;
            return null;
        }
    }

    /// <summary>Returns all components of a type, in the order in which <see cref="Find{T}"/> searches them.</summary>
    public List<T> FindAll<T>(bool withInactive = false) where T : class
    {
        var found = new List<T>();
        foreach (var root in AllRoots)
            root.GetAllInBranch(withInactive, found);
        return found;
    }

    /// <summary>Returns the first active object with this name in all scenes, or null.</summary>
    public SceneObject? FindObject(string name)
    {
        foreach (var root in AllRoots)
            if (FindInBranch(root) is { } found)
                return found;
        return null;

        SceneObject? FindInBranch(SceneObject top)
        {
            if (!top.IsActiveInHierarchy)
                return null;
            if (top.Name == name)
                return top;

            foreach (var child in top.ChildList)
                if (FindInBranch(child) is { } found)
                    return found;
            return null;
        }
    }
}
