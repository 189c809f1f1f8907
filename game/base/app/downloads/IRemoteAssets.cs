namespace Vantor;

/// <summary>The part of the game's assets that is not shipped with it.</summary>
public interface IRemoteAssets
{
    /// <summary>The catalogues that have changed since they were stored here.</summary>
    Task<IReadOnlyList<string>> CheckForCatalogUpdates();

    Task UpdateCatalogs(IReadOnlyList<string> catalogs);

    /// <summary>Bytes that are missing of what any of the keys names; 0 also when it can't be found out.</summary>
    Task<long> GetDownloadSize(IReadOnlyList<string> keys);

    /// <summary>Fetches what all the keys together name.</summary>
    IAssetOperation DownloadDependencies(IReadOnlyList<string> keys);

    /// <summary>Makes what has arrived known to the game.</summary>
    IAssetOperation InitializeAgain();
}

/// <summary>Work on assets under way; it always ends, and is given back by whoever started it.</summary>
public interface IAssetOperation
{
    bool IsDone { get; }
    bool HasSucceeded { get; }
    Exception? OperationException { get; }

    DownloadStatus GetDownloadStatus();
    void Release();
}

public readonly record struct DownloadStatus(long TotalBytes, long DownloadedBytes, bool IsDone)
{
    /// <summary>The share that has arrived, 0 to 1.</summary>
    public float Percent => IsDone ? 1 : TotalBytes > 0 ? (float)DownloadedBytes / TotalBytes : 0;
}

/// <summary>A game that is shipped whole: nothing is ever missing.</summary>
public sealed class AllAssetsShipped : IRemoteAssets
{
    sealed class Done : IAssetOperation
    {
        public bool IsDone => true;
        public bool HasSucceeded => true;
        public Exception? OperationException => null;

        public DownloadStatus GetDownloadStatus() => new(0, 0, IsDone: true);

        public void Release() { }
    }

    public Task<IReadOnlyList<string>> CheckForCatalogUpdates() => Task.FromResult<IReadOnlyList<string>>([]);

    public Task UpdateCatalogs(IReadOnlyList<string> catalogs) => Task.CompletedTask;

    public Task<long> GetDownloadSize(IReadOnlyList<string> keys) => Task.FromResult(0L);

    public IAssetOperation DownloadDependencies(IReadOnlyList<string> keys) => new Done();

    public IAssetOperation InitializeAgain() => new Done();
}
