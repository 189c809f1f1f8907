namespace Engine;

/// <summary>The catalogue from which pictures, sounds and templates of objects are loaded. An address is a key in
/// this catalogue, never a file path.</summary>
public sealed class Assets
{
    readonly Dictionary<string, RegisteredAsset> entries = [];

    /// <summary>Registers an asset under an address. It is loaded when it is first requested.</summary>
    public void Register(string address, Func<Task<object?>> load) => entries[address] = new RegisteredAsset(load);

    public void Register(string address, Func<object?> load) => Register(address, () => Task.FromResult(load()));

    /// <summary>Registers a template: a function that builds a new object under a parent.</summary>
    public void RegisterTemplate(string address, Func<SceneObject?, SceneObject> build) => Register(address, () => build);

    public bool Exists(string? address) => address is not null && entries.ContainsKey(address);

    /// <summary>The number of asset handles and template instances that are still in use. If this number keeps growing, the game fails to release some of
    /// them.</summary>
    public int UnreleasedHandleCount => entries.Values.Sum(static entry => entry.UserCount);

    /// <summary>Returns a handle to an asset, and loads the asset if it isn't in memory yet. If loading fails, the error is logged and
    /// the handle's asset stays null.</summary>
    public AssetHandle<T> Load<T>(string address) where T : class => new(this, address, LoadShared(address));

    /// <summary>Loads an asset, or returns it from memory. Returns null if it is missing or fails to load. The caller must call <see cref="Release"/>
    /// later, even if the result is null.</summary>
    async Task<object?> LoadShared(string address)
    {
        if (!entries.TryGetValue(address, out var entry))
        {
            Log.Error($"There is no asset \"{address}\"");
            return null;
        }

        entry.UserCount++;
        try
        {
            entry.LoadTask ??= entry.StartLoading();
            return await entry.LoadTask;
        }
        catch (Exception failure)
        {
            Log.Exception(failure, $"asset \"{address}\"");

            // the next request tries to load the asset again
            entry.LoadTask = null;
            return null;
        }
    }

    /// <summary>Reports that one user of an asset no longer needs it. The last one removes the asset from memory.</summary>
    internal void Release(string address)
    {
        if (!entries.TryGetValue(address, out var entry) || entry.UserCount == 0)
            return;

        entry.UserCount--;
        if (entry.UserCount > 0)
            return;

        if (entry.LoadTask is { IsCompletedSuccessfully: true, Result: IDisposable asset })
            asset.Dispose();
        entry.LoadTask = null;
    }

    /// <summary>Builds an object from a template. Returns null if the template is missing or fails, or if the parent is destroyed before the template is
    /// loaded. Destroying the object releases the template.</summary>
    public async Task<SceneObject?> Instantiate(string address, SceneObject? parent = null)
    {
        var build = await LoadShared(address) as Func<SceneObject?, SceneObject>;
        var isParentDestroyed = parent is { IsDestroyed: true };
        if (build is null || isParentDestroyed)
        {
            Release(address);
            return null;
        }

        try
        {
            // the components start when the whole object is built, so that each can use the others
            using var _ = World.Current.DelayComponentCreation();
            var instance = build(parent);
            instance.Destroyed += () => Release(address);
            return instance;
        }
        catch (Exception failure)
        {
            Log.Exception(failure, $"template \"{address}\"");
            Release(address);
            return null;
        }
    }

    sealed class RegisteredAsset(Func<Task<object?>> load)
    {
        public readonly Func<Task<object?>> StartLoading = load;

        /// <summary>Null if the asset isn't in memory and isn't being loaded.</summary>
        public Task<object?>? LoadTask;

        /// <summary>The number of unreleased handles, plus the number of existing objects that were built from this template.</summary>
        public int UserCount;
    }
}

/// <summary>A reference to a loaded asset. The asset is unloaded when all its handles are released.</summary>
public sealed class AssetHandle<T> where T : class
{
    readonly Assets assets;
    bool isReleased;

    internal AssetHandle(Assets assets, string address, Task<object?> loading)
    {
        this.assets = assets;
        Address = address;
        LoadTask = WaitForAsset(loading);
    }

    public string Address { get; }

    /// <summary>A task that completes when the asset is loaded. Its result is null if the asset is missing, can't be loaded or isn't a T, or if this handle
    /// was released meanwhile.</summary>
    public Task<T?> LoadTask { get; }

    public bool HasFinishedLoading => LoadTask.IsCompleted;

    /// <summary>The asset; null before it is loaded and after it is released.</summary>
    public T? Asset => !isReleased && LoadTask.IsCompletedSuccessfully ? LoadTask.Result : null;

    async Task<T?> WaitForAsset(Task<object?> loading)
    {
        var asset = await loading as T;
        return isReleased ? null : asset;
    }

    /// <summary>Ends the use of the asset by this handle. Further calls do nothing.</summary>
    public void Release()
    {
        if (isReleased)
            return;

        isReleased = true;
        assets.Release(Address);
    }
}
