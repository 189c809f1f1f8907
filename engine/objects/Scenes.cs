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
        loads.RemoveAll(static one => one.IsDone);
        loads.Add(load);
        world.Routines.Start(null, Run(), null);
        return load;

        IEnumerator Run()
        {
            yield return null;
            if (!builders.TryGetValue(name, out var build))
            {
                load.Fail(new InvalidOperationException($"There is no scene \"{name}\""));
                yield break;
            }

            if (!additive)
                foreach (var other in loaded.ToArray())
                    UnloadNow(other);
            var scene = new Scene(name) { IsActive = false };
            var routine = BuildPart(scene, () => build(scene), load);
            while (routine is not null && load.Failure is null && BuildPart(scene, () => routine.MoveNext() ? routine : null, load) is not null)
            {
                load.Progress = Math.Min(0.9f, load.Progress + 0.1f);
                yield return routine.Current;
            }

            if (load.Failure is not null)
            {
                DestroyRoots(scene);
                yield break;
            }

            load.Progress = 0.9f;
            while (!load.IsActivationAllowed)
                yield return null;
            scene.IsLoaded = true;
            loaded.Add(scene);
            if (!additive || Active == Persistent)
                Active = scene;
            using (world.DelayComponentCreation())
                scene.IsActive = true;
            load.Complete(scene);
        }
    }

    IEnumerator? BuildPart(Scene scene, Func<IEnumerator?> part, SceneLoadOperation load)
    {
        var before = sceneBeingBuilt;
        sceneBeingBuilt = scene;
        try
        {
            using (world.DelayComponentCreation())
                return part();
        }
        catch (Exception failure)
        {
            load.Fail(failure);
            return null;
        }
        finally
        {
            sceneBeingBuilt = before;
        }
    }

    /// <summary>Unloads a scene when routines run next, which can still be in the current step. The result is false if no scene with this name is
    /// loaded.</summary>
    public Task<bool> Unload(string name) => Find(name) is { } scene ? Unload(scene) : Task.FromResult(false);

    public Task<bool> Unload(Scene scene)
    {
        if (!scene.IsLoaded)
            return Task.FromResult(false);

        var done = new TaskCompletionSource<bool>(TaskCreationOptions.RunContinuationsAsynchronously);
        world.Routines.Start(null, Run(), null);
        return done.Task;

        IEnumerator Run()
        {
            yield return null;
            done.SetResult(UnloadNow(scene));

            // frees memory in a separate step, because it takes long; the player doesn't notice the delay, because the screen is covered while scenes change
            yield return null;
            world.Window?.FreeMemory();
        }
    }

    bool UnloadNow(Scene scene)
    {
        if (!loaded.Remove(scene))
            return false;

        scene.IsLoaded = false;
        DestroyRoots(scene);
        world.RenderScene.RemoveUnusedMeshes();
        ModelLibrary.Shared.ReleaseUnused();
        if (Active == scene)
            Active = loaded.LastOrDefault() ?? Persistent;
        return true;
    }

    static void DestroyRoots(Scene scene)
    {
        while (scene.RootList.Count > 0)
            scene.RootList[^1].Destroy();
    }

    internal void DestroyAll()
    {
        foreach (var scene in loaded.ToArray())
            UnloadNow(scene);
        DestroyRoots(Persistent);
    }

    // --- finding things in all loaded scenes

    IEnumerable<SceneObject> AllRoots =>
        loaded.Append(Persistent).Concat(sceneBeingBuilt is null || loaded.Contains(sceneBeingBuilt) ? [] : [sceneBeingBuilt])
            .SelectMany(static scene => scene.RootList);

    /// <summary>Returns the first component of a type, or null. Searches the loaded scenes in drawing order, then the objects that are kept across scenes, and
    /// last a scene that is still being built.</summary>
    public T? Find<T>(bool withInactive = false) where T : class
    {
        // uses plain loops, which allocate no memory, because this may be called in every frame
        foreach (var scene in loaded)
            if (Search(scene) is { } found)
                return found;
        return Search(Persistent) ?? (sceneBeingBuilt is null || loaded.Contains(sceneBeingBuilt) ? null : Search(sceneBeingBuilt));

        T? Search(Scene scene)
        {
            foreach (var root in scene.RootList)
                if (root.GetInBranch<T>(withInactive) is { } found)
                    return found;
            return null;
        }
    }

    public List<T> FindAll<T>(bool withInactive = false) where T : class
    {
        var found = new List<T>();
        foreach (var root in AllRoots.ToArray())
            root.GetAllInBranch(withInactive, found);
        return found;
    }

    /// <summary>Returns the first active object with this name in all scenes, or null.</summary>
    public SceneObject? FindObject(string name)
    {
        foreach (var root in AllRoots)
            if (Search(root) is { } found)
                return found;
        return null;

        SceneObject? Search(SceneObject sceneObject)
        {
            if (!sceneObject.IsActiveInHierarchy)
                return null;
            if (sceneObject.Name == name)
                return sceneObject;

            foreach (var child in sceneObject.ChildList)
                if (Search(child) is { } found)
                    return found;
            return null;
        }
    }
}
