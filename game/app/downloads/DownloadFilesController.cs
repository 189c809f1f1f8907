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

    /// <summary>Shows the progress of a download that runs in the background while the player plays.</summary>
    public DownloadFilesView downloadEssentialFilesView = null!;
    public List<string> remoteFiles = [];
    public List<string> essentialFiles = [];
    public bool downloadEssentialFiles;

    /// <summary>The source of the downloaded assets.</summary>
    public IAssetDownloadService RemoteAssets { get; set; } = new NullAssetDownloadService();

    IAssetOperation? downloadDependencies, initializeAddressables;

    RuntimeDownloadFilesData Data => runtimeDownloadFilesScriptable.Value.Data;

    public void SetScreens(DownloadScreens screens) =>
        (downloadFilesPermissionPopup, downloadAllFilesView, downloadEssentialFilesView) =
            (screens.permissionPopup, screens.allFilesProgressView, screens.essentialFilesProgressView);

    protected override async Task<bool> Initialize()
    {
        Data.downloadEssentialFilesView = downloadEssentialFilesView;
        downloadEssentialFiles = !HasPlayedFirstAuction() && HelperCore.IsFeatureEnabled(FeatureToggle.FILES_DOWNLOAD_FIRST_TUTORIAL);
        if (await RemoteAssets.FindOutdatedCatalogs() is { Count: > 0 } changed)
            await RemoteAssets.DownloadCatalogUpdates(changed);
        Data.totalDownloadSize = await RemoteAssets.GetDownloadSize(remoteFiles);
        if (Data.totalDownloadSize == 0 || !await AskPermission())
        {
            // marks the download as finished, so that nothing waits for files that the player has declined
            Data.downloadAllDependencies = true;
            return true;
        }

        var hasSucceeded = await DownloadFiles(downloadEssentialFiles ? essentialFiles : remoteFiles, downloadAllFilesView);
        if (downloadEssentialFiles)
            DownloadInBackground().Forget();
        else
            Data.downloadAllDependencies = true;
        return hasSucceeded ? true : throw new OperationCanceledException("the player is told that there is no connection");
    }

    bool HasPlayedFirstAuction() => playerDataScriptable.Value.Data.playerTutorials.tutorialStages
        .Exists(static stage => stage is { tutorialStage: TutorialStageType.FirstAuction, hasComplete: true });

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
        await DownloadFiles(remoteFiles, downloadEssentialFilesView);
        Data.downloadAllDependencies = true;
    }

    /// <summary>Downloads the files and repeats failed attempts. Returns false and informs the player if all attempts fail.</summary>
    async Task<bool> DownloadFiles(List<string> assetKeys, DownloadFilesView view)
    {
        for (var retryCount = 0; ; retryCount++)
        {
            var start = World.Time.ScaledSeconds;
            view.StartDownload();
            downloadDependencies = RemoteAssets.DownloadDependencies(assetKeys);
            await WaitForEnd(downloadDependencies, operation => ShowDownloadStatus(operation, view));
            view.EndDownload();
            Send(new TriggerAnalytics(AnalyticsScope.ALWAYS_SEND, DLCDownloadTime.GetAnalytics((float)(World.Time.ScaledSeconds - start))));
            var hasSucceeded = downloadDependencies.HasSucceeded;
            if (!hasSucceeded && retryCount < RETRY_COUNT_LIMIT)
            {
                Release();
                continue;
            }

            if (hasSucceeded)
                await WaitForEnd(initializeAddressables = RemoteAssets.ReloadDownloadedCatalogs());
            else
                Send(new TriggerNoInternetError());
            if (downloadDependencies.OperationException is { } failure)
                VtrLogger.LogException(failure.Message, failure);
            Release();
            return hasSucceeded;
        }
    }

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

    public void Release()
    {
        downloadDependencies?.Release();
        initializeAddressables?.Release();
        downloadDependencies = initializeAddressables = null;
    }

    protected override void OnDestroyed() => Release();
}
