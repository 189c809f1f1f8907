namespace Vantor;

/// <summary>The assets that aren't shipped with the game and have to be downloaded.</summary>
public interface IAssetDownloadService
{
    /// <summary>Returns the asset catalogs that have changed on the server since they were last downloaded.</summary>
    Task<IReadOnlyList<string>> FindOutdatedCatalogs();

    Task DownloadCatalogUpdates(IReadOnlyList<string> catalogs);

    /// <summary>Returns how many bytes have to be downloaded for the assets with these keys, or 0 if the size is unknown.</summary>
    Task<long> GetDownloadSize(IReadOnlyList<string> assetKeys);

    /// <summary>Starts to download all assets that belong to these keys.</summary>
    IAssetOperation DownloadDependencies(IReadOnlyList<string> assetKeys);

    /// <summary>Loads the asset catalogs again, so that the game finds the downloaded assets.</summary>
    IAssetOperation ReloadDownloadedCatalogs();
}

/// <summary>A running download or update of assets. When the operation has ended, the caller must release it.</summary>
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
    /// <summary>The downloaded fraction, from 0 to 1.</summary>
    public float DownloadedFraction
    {
        get
        {
            if (IsDone)
                return 1;
            return TotalBytes > 0 ? (float)DownloadedBytes / TotalBytes : 0;
        }
    }
}

/// <summary>Used when all assets are shipped with the game: there is never anything to download.</summary>
public sealed class NullAssetDownloadService : IAssetDownloadService
{
    public Task<IReadOnlyList<string>> FindOutdatedCatalogs() => Task.FromResult<IReadOnlyList<string>>([]);

    public Task DownloadCatalogUpdates(IReadOnlyList<string> catalogs) => Task.CompletedTask;

    public Task<long> GetDownloadSize(IReadOnlyList<string> assetKeys) => Task.FromResult(0L);

    public IAssetOperation DownloadDependencies(IReadOnlyList<string> assetKeys) => new CompletedAssetOperation();

    public IAssetOperation ReloadDownloadedCatalogs() => new CompletedAssetOperation();

    sealed class CompletedAssetOperation : IAssetOperation
    {
        public bool IsDone => true;
        public bool HasSucceeded => true;
        public Exception? OperationException => null;

        public DownloadStatus GetDownloadStatus() => new(0, 0, IsDone: true);

        public void Release() { }
    }
}
