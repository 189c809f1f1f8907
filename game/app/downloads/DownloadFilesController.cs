namespace Vantor;

/// <summary>
/// Downloads assets that aren't included in the game, if the player agrees.
/// New players only wait for the essential assets. The others are downloaded while they
/// play.
/// </summary>
public class DownloadFilesController : InitializationSystem
{
    const int RETRY_COUNT_LIMIT = 5;

    public AddressableScriptableReference<RuntimePlayerDataScriptable> playerDataScriptable = new();
    public AddressableScriptableReference<RuntimeDownloadFilesScriptable> runtimeDownloadFilesScriptable = new();
    public DownloadFilesPermissionPopup downloadFilesPermissionPopup = null!;

    /// <summary>Shows the progress of a download for which the player has to wait.</summary>
    public DownloadFilesView downloadAllFilesView = null!;
    DownloadFilesView ForegroundProgressView => downloadAllFilesView;

    /// <summary>Shows the progress of a download that runs in the background while the player plays.</summary>
    public DownloadFilesView downloadEssentialFilesView = null!;
    DownloadFilesView BackgroundProgressView => downloadEssentialFilesView;

    public List<string> remoteFiles = [];
    public List<string> essentialFiles = [];
    public bool downloadEssentialFiles;

    /// <summary>The source of the downloaded assets.</summary>
    public IAssetDownloadService RemoteAssets { get; set; } = new NullAssetDownloadService();

    IAssetOperation? downloadDependencies, initializeAddressables;

    RuntimeDownloadFilesData Data => runtimeDownloadFilesScriptable.Value.Data;

    public void SetScreens(DownloadScreens screens)
    {
        downloadFilesPermissionPopup = screens.permissionPopup;
        downloadAllFilesView = screens.allFilesProgressView;
        downloadEssentialFilesView = screens.essentialFilesProgressView;
    }

    protected override async Task<bool> Initialize()
    {
        // the tutorial shows this view, too, when it waits for the rest of a download
        Data.downloadEssentialFilesView = BackgroundProgressView;
        downloadEssentialFiles = !HasPlayedFirstAuction() && HelperCore.IsFeatureEnabled(FeatureToggle.FILES_DOWNLOAD_FIRST_TUTORIAL);

        await UpdateCatalogs();
        Data.totalDownloadSize = await RemoteAssets.GetDownloadSize(remoteFiles);
        var shouldDownload = Data.totalDownloadSize != 0 && await AskPermission();
        if (!shouldDownload)
        {
            EndWaitingForFiles();
            return true;
        }

        // after a failure, this exception stops the game's start; the player already sees an error message
        var hasSucceeded = await DownloadRequiredFiles();
        if (!hasSucceeded)
            throw new OperationCanceledException("the player is told that there is no connection");
        return true;
    }

    /// <summary>Tells the tutorial to continue without waiting for files, even if the player has declined them.</summary>
    void EndWaitingForFiles() => Data.downloadAllDependencies = true;

    /// <summary>Downloads new versions of the lists that say which assets exist.</summary>
    async Task UpdateCatalogs()
    {
        var outdatedCatalogs = await RemoteAssets.FindOutdatedCatalogs();
        if (outdatedCatalogs.Count > 0)
            await RemoteAssets.DownloadCatalogUpdates(outdatedCatalogs);
    }

    /// <summary>Downloads the files for which the player has to wait, and returns whether this was successful. A new player only waits for the essential
    /// files. All others are downloaded in the background.</summary>
    async Task<bool> DownloadRequiredFiles()
    {
        if (downloadEssentialFiles)
        {
            var hasDownloadedEssentials = await DownloadFiles(essentialFiles, ForegroundProgressView);
            DownloadInBackground().Forget();
            return hasDownloadedEssentials;
        }

        var hasDownloadedAll = await DownloadFiles(remoteFiles, ForegroundProgressView);
        EndWaitingForFiles();
        return hasDownloadedAll;
    }

    bool HasPlayedFirstAuction() => playerDataScriptable.Value.Data.playerTutorials.tutorialStages
        .Exists(static stage => stage is { tutorialStage: TutorialStageType.FirstAuction, hasComplete: true });

    /// <summary>Asks the player whether the files may be downloaded, and returns the answer.</summary>
    async Task<bool> AskPermission()
    {
        var choice = new TaskCompletionSource<bool>();
        downloadFilesPermissionPopup.Fill(choice.SetResult);
        downloadFilesPermissionPopup.EnablePopup(true);
        var accepts = await choice.Task;
        downloadFilesPermissionPopup.EnablePopup(false);
        return accepts;
    }

    async Task DownloadInBackground()
    {
        await DownloadFiles(remoteFiles, BackgroundProgressView);
        EndWaitingForFiles();
    }

    /// <summary>Downloads the files. Returns false and informs the player if this fails.</summary>
    async Task<bool> DownloadFiles(List<string> assetKeys, DownloadFilesView view)
    {
        var download = await DownloadWithRetries(assetKeys, view);
        var hasSucceeded = download.HasSucceeded;
        if (hasSucceeded)
            await ReloadDownloadedCatalogs();
        else
            Send(new TriggerNoInternetError());

        if (download.OperationException is { } failure)
            VtrLogger.LogException(failure.Message, failure);
        ReleaseOperations();
        return hasSucceeded;
    }

    /// <summary>Tries to download the files until this succeeds, or too many attempts have failed. Returns the last attempt.</summary>
    async Task<IAssetOperation> DownloadWithRetries(List<string> assetKeys, DownloadFilesView view)
    {
        var download = await TryDownload(assetKeys, view);
        for (var retryCount = 0; !download.HasSucceeded && retryCount < RETRY_COUNT_LIMIT; retryCount++)
        {
            ReleaseOperations();
            download = await TryDownload(assetKeys, view);
        }

        return download;
    }

    async Task ReloadDownloadedCatalogs()
    {
        initializeAddressables = RemoteAssets.ReloadDownloadedCatalogs();
        await WaitForEnd(initializeAddressables);
    }

    /// <summary>Tries once to download the files. Returns the finished operation, which knows whether the download was successful.</summary>
    async Task<IAssetOperation> TryDownload(List<string> assetKeys, DownloadFilesView view)
    {
        var startSeconds = World.Time.ScaledSeconds;
        view.StartDownload();
        var download = RemoteAssets.DownloadDependencies(assetKeys);
        downloadDependencies = download;
        await WaitForEnd(download, operation => ShowDownloadStatus(operation, view));
        view.EndDownload();

        var duration = (float)(World.Time.ScaledSeconds - startSeconds);
        Send(new TriggerAnalytics(AnalyticsScope.ALWAYS_SEND, DLCDownloadTime.GetAnalytics(duration)));
        return download;
    }

    /// <param name="onProgress">Called in each frame until the operation has ended.</param>
    async Task WaitForEnd(IAssetOperation operation, Action<IAssetOperation>? onProgress = null)
    {
        while (!operation.IsDone)
        {
            onProgress?.Invoke(operation);
            await Wait.NextFrame();
            if (IsDestroyed)
                throw new OperationCanceledException();
        }
    }

    void ShowDownloadStatus(IAssetOperation operation, DownloadFilesView view)
    {
        try
        {
            var status = operation.GetDownloadStatus();
            view.UpdatDownloadStatus(status);
            Data.downloadStatus = status;
        }
        catch (Exception failure)
        {
            VtrLogger.LogException(failure.Message, failure);
        }
    }

    /// <summary>Releases the operations of the last download, which are no longer needed.</summary>
    void ReleaseOperations() => Release();

    public void Release()
    {
        downloadDependencies?.Release();
        initializeAddressables?.Release();
        downloadDependencies = null;
        initializeAddressables = null;
    }

    protected override void OnDestroyed() => ReleaseOperations();
}
