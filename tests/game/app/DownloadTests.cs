namespace Tests.Game.App;

public sealed class DownloadTests : StartScreenTest
{
    readonly MissingAssets assets = new();
    readonly RuntimeSystemInitializedScriptable initializationState = new("downloads");

    static RuntimeDownloadFilesData Data => GameData.Get<RuntimeDownloadFilesScriptable>().Data;

    /// <summary>True once all files are downloaded, the download has failed, or the player has declined it.</summary>
    static bool IsDownloadOver => Data.downloadAllDependencies;

    /// <summary>Starts the controller that looks for missing files, and waits until it asks the player for permission to download them.</summary>
    DownloadFilesController StartDownloads()
    {
        var controller = new SceneObject("downloads").Add<DownloadFilesController>(controller =>
        {
            controller.initializationState = initializationState;
            controller.RemoteAssets = assets;
            controller.remoteFiles = ["all"];
            controller.essentialFiles = ["first"];
            controller.SetScreens(Screens.downloadScreens);
        });
        StepWorld(30);
        return controller;
    }

    [Theory]
    [InlineData(0)]
    [InlineData(85_000_000)]
    public void Start_continues_if_no_download_is_needed_or_the_player_declines(long missingBytes)
    {
        assets.DownloadSize = missingBytes;
        StartDownloads();

        // the start must wait for the player's answer only if files are missing
        var isNothingMissing = missingBytes == 0;
        Assert.Equal(isNothingMissing, initializationState.Data.hasSuccessfullyInitialized);
        Assert.Equal(isNothingMissing, IsDownloadOver);
        if (!isNothingMissing)
            Press("download_no");

        // the start must continue without a download; only the list of files was updated
        Assert.True(initializationState.Data.hasSuccessfullyInitialized);
        Assert.True(IsDownloadOver);
        Assert.Equal([MissingAssets.FileListUpdate], assets.Calls);
    }

    [Theory]
    [InlineData(0, 1, true)]
    [InlineData(5, 6, true)]
    [InlineData(6, 6, false)]
    public void Failing_download_is_tried_at_most_six_times(int failedDownloads, int expectedTries, bool shouldSucceed)
    {
        assets.FailingDownloadCount = failedDownloads;
        var reports = RecordEvents<TriggerAnalytics>();
        var shownErrors = RecordEvents<TriggerNoInternetError>();
        StartDownloads();

        // the size of the missing files is 85,000,000 bytes, of which 1,048,576 are a megabyte
        Assert.Contains("81 MB", Screens.downloadScreens.permissionPopup.text.Content);
        Tap("download_yes");

        // the progress must be visible during the download
        StepWorld(5);
        Assert.True(Screens.downloadScreens.allFilesProgressView.Object.IsActiveInHierarchy);
        Assert.InRange(Data.downloadStatus.DownloadedFraction, 0.1f, 0.9f);

        // waits until the last try has ended; each try sends one report
        StepWorld(120);
        Assert.Equal(expectedTries, reports.Count);
        Assert.All(reports, static report => Assert.Equal("dlc_download", report.analyticsData.eventName));
        Assert.Equal(shouldSucceed ? 0 : 1, shownErrors.Count);
        Assert.Equal(shouldSucceed, initializationState.Data.hasCompletedInitialization);

        // the progress must disappear, and each download must be released once
        Assert.True(IsDownloadOver);
        Assert.False(Screens.downloadScreens.allFilesProgressView.Object.IsActiveInHierarchy);
        Assert.All(assets.Operations, static download => Assert.Equal(1, download.ReleaseCount));
    }

    [Fact]
    public void New_player_waits_only_for_the_essential_files()
    {
        // with this setting, the game continues as soon as a new player has the files for the tutorial
        GameData.Get<SettingsFeatureTogglesScriptable>().Data.features = [new() { id = FeatureToggle.FILES_DOWNLOAD_FIRST_TUTORIAL, enabled = true }];
        StartDownloads();
        Tap("download_yes");
        RunUntil(() => initializationState.Data.hasCompletedInitialization);

        // the other files are still being downloaded in the background, and a small view shows the progress
        Assert.False(IsDownloadOver);
        Assert.True(MustWaitForOtherFiles());
        StepWorld(5);
        Assert.True(Data.downloadEssentialFilesView!.Object.IsActiveInHierarchy);

        // half a second later, the download in the background has ended
        StepWorld(30);
        Assert.False(MustWaitForOtherFiles());

        // the list of files had to be updated first, then the essential files were loaded, and then all others
        Assert.Equal([MissingAssets.FileListUpdate, "load first", "load all"], assets.Calls);

        static bool MustWaitForOtherFiles() => Data.WaitDownloadDependencies().ShouldKeepWaiting;
    }

    [Fact]
    public void Download_question_accepts_only_the_first_answer()
    {
        var choices = new List<bool>();
        var popup = Screens.downloadScreens.permissionPopup;
        popup.Fill(choices.Add);
        popup.EnablePopup(true);
        StepWorld(30);

        // the second tap comes while the popup is closing
        Tap("download_yes");
        Tap("download_no");
        Assert.Equal([true], choices);

        // a new question in the same popup must accept an answer again
        popup.Fill(choices.Add);
        Tap("download_no");
        Assert.Equal([true, false], choices);
    }

    [Theory]
    [InlineData(1_048_575, "0 MB")]
    [InlineData(1_048_576, "1 MB")]
    public void Download_sizes_are_shown_in_whole_megabytes(long bytes, string expectedText) =>
        Assert.Equal(expectedText, DownloadFilesView.ConvertBytesToMb(bytes));

    [Fact]
    public void Download_is_released_when_its_controller_is_destroyed()
    {
        var controller = StartDownloads();
        Tap("download_yes");

        // the controller is destroyed during the download
        controller.Object.Destroy();
        StepWorld(30);
        Assert.False(initializationState.Data.hasCompletedInitialization);
        var download = Assert.Single(assets.Operations);
        Assert.Equal(1, download.ReleaseCount);
    }

    /// <summary>Simulates game files that still have to be downloaded. Each download takes a few frames and may fail.</summary>
    sealed class MissingAssets : IAssetDownloadService
    {
        /// <summary>The call that updates the list of files. Only the list "town" is outdated.</summary>
        public const string FileListUpdate = "update town";

        public long DownloadSize = 85_000_000;
        public int FailingDownloadCount;
        public readonly List<string> Calls = [];
        public readonly List<DownloadOperation> Operations = [];

        public Task<IReadOnlyList<string>> FindOutdatedCatalogs() => Task.FromResult<IReadOnlyList<string>>(["town"]);

        public Task DownloadCatalogUpdates(IReadOnlyList<string> catalogs) => RecordCall("update " + string.Join(',', catalogs));

        public Task<long> GetDownloadSize(IReadOnlyList<string> assetKeys) => Task.FromResult(DownloadSize);

        public IAssetOperation DownloadDependencies(IReadOnlyList<string> assetKeys)
        {
            RecordCall("load " + string.Join(',', assetKeys));
            var succeeds = FailingDownloadCount <= 0;
            FailingDownloadCount--;
            return AddOperation(new DownloadOperation(succeeds, frames: 10));
        }

        public IAssetOperation ReloadDownloadedCatalogs() => AddOperation(new DownloadOperation(succeeds: true, frames: 0));

        DownloadOperation AddOperation(DownloadOperation operation)
        {
            Operations.Add(operation);
            return operation;
        }

        Task RecordCall(string call)
        {
            Calls.Add(call);
            return Task.CompletedTask;
        }

        public sealed class DownloadOperation(bool succeeds, int frames) : IAssetOperation
        {
            int passedFrames;
            public int ReleaseCount;

            public bool IsDone => passedFrames >= frames;
            public bool HasSucceeded => IsDone && succeeds;
            public Exception? OperationException => null;

            /// <summary>Returns the progress. Each call also counts as another frame of the download.</summary>
            public DownloadStatus GetDownloadStatus() => new(frames * 1048576L, passedFrames++ * 1048576L, IsDone);

            public void Release() => ReleaseCount++;
        }
    }
}
