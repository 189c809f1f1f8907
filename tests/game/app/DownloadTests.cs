namespace Tests.Game.App;

public sealed class DownloadTests : StartScreenTest
{
    /// <summary>Simulates game files that still have to be downloaded. Each download takes a few frames and may fail.</summary>
    sealed class Missing : IRemoteAssets
    {
        public long Size = 85_000_000;
        public int FailingDownloads;
        public readonly List<string> Calls = [];
        public readonly List<Operation> Operations = [];

        public sealed class Operation(bool succeeds, int frames) : IAssetOperation
        {
            int seen;
            public int Releases;

            public bool IsDone => seen >= frames;
            public bool HasSucceeded => IsDone && succeeds;
            public Exception? OperationException => null;

            public DownloadStatus GetDownloadStatus() => new(frames * 1048576L, seen++ * 1048576L, IsDone);

            public void Release() => Releases++;
        }

        public Task<IReadOnlyList<string>> CheckForCatalogUpdates() => Task.FromResult<IReadOnlyList<string>>(["town"]);

        public Task UpdateCatalogs(IReadOnlyList<string> catalogs) => Note("update " + string.Join(',', catalogs));

        public Task<long> GetDownloadSize(IReadOnlyList<string> keys) => Task.FromResult(Size);

        public IAssetOperation DownloadDependencies(IReadOnlyList<string> keys)
        {
            Note("load " + string.Join(',', keys));
            return Begin(new Operation(FailingDownloads-- <= 0, frames: 10));
        }

        public IAssetOperation InitializeAgain() => Begin(new Operation(true, frames: 0));

        Operation Begin(Operation operation)
        {
            Operations.Add(operation);
            return operation;
        }

        Task Note(string call)
        {
            Calls.Add(call);
            return Task.CompletedTask;
        }
    }

    readonly Missing assets = new();
    readonly RuntimeSystemInitializedScriptable status = new("downloads");

    static RuntimeDownloadFilesData Data => DataContainers.Get<RuntimeDownloadFilesScriptable>().Data;

    DownloadFilesController Start()
    {
        var system = new SceneObject("downloads").Add<DownloadFilesController>(system =>
        {
            (system.initializationState, system.Assets) = (status, assets);
            (system.remoteFiles, system.essentialFiles) = (["all"], ["first"]);
            system.UseScreens(Screens.downloads);
        });
        Step(30);
        return system;
    }

    [Theory]
    [InlineData(0, true)]
    [InlineData(85_000_000, false)]
    public void Nothing_missing_and_a_refusal_let_the_start_go_on(long missingBytes, bool isNothingMissing)
    {
        assets.Size = missingBytes;
        Start();
        Assert.Equal((isNothingMissing, isNothingMissing), (status.Data.hasSuccessfullyInitialized, Data.downloadAllDependencies));
        if (!isNothingMissing)
            Press("download_no");
        Assert.True(status.Data.hasSuccessfullyInitialized && Data.downloadAllDependencies);
        Assert.Equal(["update town"], assets.Calls);
    }

    [Theory]
    [InlineData(0, 1, true)]
    [InlineData(5, 6, true)]
    [InlineData(6, 6, false)]
    public void A_download_is_tried_six_times(int failedDownloads, int expectedTries, bool shouldSucceed)
    {
        assets.FailingDownloads = failedDownloads;
        var (reports, faults) = (Hear<TriggerAnalytics>(), Hear<TriggerNoInternetError>());
        Start();
        Assert.Contains("81 MB", Screens.downloads.permission.text.Content);
        Tap("download_yes");
        Step(5);
        Assert.True(Screens.downloads.allFiles.Object.ActiveInHierarchy);
        Assert.InRange(Data.downloadStatus.Percent, 0.1f, 0.9f);
        Step(120);
        Assert.Equal((expectedTries, shouldSucceed ? 0 : 1), (reports.Count, faults.Count));
        Assert.All(reports, static report => Assert.Equal("dlc_download", report.analyticsData.eventName));
        Assert.Equal(shouldSucceed, status.Data.hasCompletedInitialization);
        Assert.True(Data.downloadAllDependencies);
        Assert.False(Screens.downloads.allFiles.Object.ActiveInHierarchy);
        Assert.All(assets.Operations, static operation => Assert.Equal(1, operation.Releases));
    }

    [Fact]
    public void A_new_player_begins_with_the_essential_files()
    {
        DataContainers.Get<SettingsFeatureTogglesScriptable>().Data.features = [new() { id = FeatureToggle.FILES_DOWNLOAD_FIRST_TUTORIAL, enabled = true }];
        Start();
        Tap("download_yes");
        RunUntil(() => status.Data.hasCompletedInitialization);
        Assert.False(Data.downloadAllDependencies);
        Assert.True(Data.WaitDownloadDependencies().KeepWaiting);
        Step(5);
        Assert.True(Data.downloadEssentialFilesView!.Object.ActiveInHierarchy);
        Step(30);
        Assert.False(Data.WaitDownloadDependencies().KeepWaiting);
        Assert.Equal(["update town", "load first", "load all"], assets.Calls);
    }

    [Fact]
    public void Only_the_first_choice_counts()
    {
        var choices = new List<bool>();
        var popup = Screens.downloads.permission;
        popup.Fill(choices.Add);
        popup.EnablePopup(true);
        Step(30);
        Tap("download_yes");
        Tap("download_no");
        Assert.Equal([true], choices);
        popup.Fill(choices.Add);
        Tap("download_no");
        Assert.Equal([true, false], choices);
    }

    [Theory]
    [InlineData(1_048_575, "0 MB")]
    [InlineData(1_048_576, "1 MB")]
    public void Sizes_are_whole_megabytes(long bytes, string expectedText) => Assert.Equal(expectedText, DownloadFilesView.ConvertBytesToMb(bytes));

    [Fact]
    public void A_download_ends_with_its_scene()
    {
        var system = Start();
        Tap("download_yes");
        system.Object.Destroy();
        Step(30);
        Assert.False(status.Data.hasCompletedInitialization);
        Assert.Equal(1, Assert.Single(assets.Operations).Releases);
    }
}
