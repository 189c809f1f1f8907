namespace Engine;

/// <summary>The catalogue of everything that is loaded by address: pictures, models, sounds, texts, templates of objects.
/// An address is a key of this catalogue and never becomes a path.</summary>
public sealed class Assets
{
    sealed class Entry(Func<Task<object?>> load)
    {
        public readonly Func<Task<object?>> Load = load;
        public Task<object?>? Loading;
        public int Users;
    }

    readonly Dictionary<string, Entry> entries = [];

    /// <summary>Makes an asset known; it is loaded when somebody asks for it.</summary>
    public void Register(string address, Func<Task<object?>> load) => entries[address] = new Entry(load);

    public void Register(string address, Func<object?> load) => Register(address, () => Task.FromResult(load()));

    /// <summary>Makes a template known: a builder that puts a new object under a parent.</summary>
    public void RegisterTemplate(string address, Func<SceneObject?, SceneObject> build) => Register(address, () => build);

    public bool Exists(string? address) => address is not null && entries.ContainsKey(address);

    /// <summary>How many handles and instances are out: what a reset must bring back to where it was.</summary>
    public int InUse => entries.Values.Sum(static entry => entry.Users);

    /// <summary>Loads an asset, or shares it when it is there already. A failure is reported once and ends with none.</summary>
    public AssetHandle<T> Load<T>(string address) where T : class => new(this, address, Take(address));

    async Task<object?> Take(string address)
    {
        if (!entries.TryGetValue(address, out var entry))
        {
            Log.Error($"There is no asset \"{address}\"");
            return null;
        }
        entry.Users++;
        try
        {
            return await (entry.Loading ??= entry.Load());
        }
        catch (Exception failure)
        {
            Log.Exception(failure, $"asset \"{address}\"");
            entry.Loading = null;
            return null;
        }
    }

    internal void Release(string address)
    {
        if (!entries.TryGetValue(address, out var entry) || entry.Users == 0 || --entry.Users > 0)
            return;
        if (entry.Loading is { IsCompletedSuccessfully: true, Result: IDisposable asset })
            asset.Dispose();
        entry.Loading = null;
    }

    /// <summary>Builds an object from a template; null when there is no such template or it fails.
    /// The template is given back when the object is destroyed.</summary>
    public async Task<SceneObject?> Instantiate(string address, SceneObject? parent = null)
    {
        if (await Take(address) is not Func<SceneObject?, SceneObject> build || parent is { IsDestroyed: true })
        {
            Release(address);
            return null;
        }
        try
        {
            using var _ = World.Current.Build();
            var instance = build(parent);
            instance.Ended += () => Release(address);
            return instance;
        }
        catch (Exception failure)
        {
            Log.Exception(failure, $"template \"{address}\"");
            Release(address);
            return null;
        }
    }
}

/// <summary>A claim on a loaded asset, given back with <see cref="Release"/>.</summary>
public sealed class AssetHandle<T> where T : class
{
    readonly Assets assets;
    bool isReleased;

    internal AssetHandle(Assets assets, string address, Task<object?> loading)
    {
        this.assets = assets;
        Address = address;
        Task = Wait(loading);
    }

    public string Address { get; }

    /// <summary>Ends with the asset, or with null when it is missing, broken, of another kind or given back meanwhile.</summary>
    public Task<T?> Task { get; }

    public bool IsDone => Task.IsCompleted;

    /// <summary>The asset, once it is there and until it is given back.</summary>
    public T? Asset => !isReleased && Task.IsCompletedSuccessfully ? Task.Result : null;

    async Task<T?> Wait(Task<object?> loading) => await loading as T is { } asset && !isReleased ? asset : null;

    public void Release()
    {
        if (isReleased)
            return;
        isReleased = true;
        assets.Release(Address);
    }
}
