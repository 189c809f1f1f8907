namespace Vantor;

/// <summary>Loads data from the server before the player opens the page that needs it. Loads it again when it may have changed.</summary>
public class PreloadScriptablesController : InitializationSystem
{
    const float SecondsUntilRetry = 20;

    /// <summary>The age at which data of the type <see cref="PreloadType.RepeatAfterTime"/> is loaded again.</summary>
    public int secondsToReload = 300;

    readonly RuntimePreloadScriptable runtimePreload = GameData.Get<RuntimePreloadScriptable>();
    readonly Listeners listeners = new();
    readonly SingleTaskRunner reloading = new();

    /// <summary>Whether all data has been requested once. Nothing is loaded again before that.</summary>
    bool loadedEndpoints;

    public PreloadPlan plan { private get; set; } = World.Current.GetSingleton<PreloadPlan>();

    /// <summary>All data that is loaded in advance. Each entry is the data of one endpoint.</summary>
    List<PreloadEndpointData> Entries => runtimePreload.Data.preloadEndpointsData;

    protected override void OnCreated()
    {
        listeners.Add<TriggerChangePage>(change =>
        {
            if (change.pageState == CityPages.Main)
                RunAfterOneSecond(ReloadAfterReturnToCity).Forget();
        });
        listeners.Add<OnNewItemsInInventory>(found => RunAfterOneSecond(() => ReloadForNewItems(found.newItems)).Forget());

        listeners.Add<OnRepairBuilding>(change => ReloadDataOfBuilding(change.buildingSaveData));
        listeners.Add<OnCompleteBuilding>(change => ReloadDataOfBuilding(change.buildingSaveData));
        listeners.Add<OnUpgradeBuilding>(change => ReloadDataOfBuilding(change.buildingSaveData));
        listeners.Add<OnUpgradeCompleteBuilding>(change => ReloadDataOfBuilding(change.buildingSaveData));

        listeners.Add<OnUnlockFeature>(_ => LoadMissingEntries().Forget());
        listeners.Add<TriggerLoadAgainEndpoint>(command => ReloadEndpoint(command.endpointType).Forget());
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    /// <summary>Loads all data when the game starts: first the mandatory data, and then the rest.</summary>
    protected override async Task<bool> Initialize()
    {
        loadedEndpoints = false;
        runtimePreload.ResetScriptable();
        runtimePreload.Data.featureDependencies = [.. plan.EndpointsNeededByFeatures];

        var mandatoryData = plan.DataToPreload.FindAll(static endpoint => endpoint.mandatoryLoad);
        await LoadNewEntries(mandatoryData);

        var otherData = plan.DataToPreload.FindAll(static endpoint => !endpoint.mandatoryLoad);
        var otherEntries = await LoadNewEntries(otherData);

        loadedEndpoints = true;
        SendLoadedEvent(otherEntries);
        return true;
    }

    /// <summary>Adds endpoints to the list of preloaded data, and loads their data at the same time.</summary>
    async Task<List<PreloadEndpointData>> LoadNewEntries(List<PreloadConfigData> endpoints)
    {
        var entries = endpoints.ConvertAll(static endpoint => new PreloadEndpointData(endpoint));
        Entries.AddRange(entries);
        await LoadTogether(entries);
        return entries;
    }

    /// <summary>Loads several kinds of data at the same time.</summary>
    static Task LoadTogether(List<PreloadEndpointData> entries) => Task.WhenAll(entries.ConvertAll(TryLoad));

    /// <summary>Loads one kind of data. An error is only logged, so that the game continues without this data.</summary>
    static async Task TryLoad(PreloadEndpointData entry)
    {
        try
        {
            await entry.Load();
        }
        catch (Exception failure) when (failure is not OperationCanceledException)
        {
            Log.Exception(failure, $"preload {entry.preloadConfigData.endpointType.UrlPath}");
        }
    }

    /// <summary>Informs the game that this data has been loaded, or that its loading has failed.</summary>
    void SendLoadedEvent(List<PreloadEndpointData> entries)
    {
        if (entries.Count > 0)
            Send(CreateLoadedEvent(entries));
    }

    static OnLoadedEndpoints CreateLoadedEvent(IEnumerable<PreloadEndpointData> entries) =>
        new([.. entries.Select(static entry => entry.preloadConfigData.endpointType)]);

    /// <summary>Returns whether the data may be loaded now. While the player visits another city, most data isn't loaded.</summary>
    static bool CanLoad(PreloadEndpointData entry) => entry.preloadConfigData.canLoadDuringVisit || !GameData.Player.isVisitingCity;

    /// <summary>Loads all data again that fulfils a condition, at the same time.</summary>
    async Task ReloadEntries(Predicate<PreloadEndpointData> condition)
    {
        var entries = Entries.FindAll(entry => condition(entry) && CanLoad(entry));
        await LoadTogether(entries);
        SendLoadedEvent(entries);
    }

    Task ReloadAfterReturnToCity() =>
        ReloadEntries(static entry => entry.preloadConfigData.preloadType == PreloadType.AlwaysReturnCityBuilding);

    /// <summary>Tries again to load the data that has never been loaded successfully.</summary>
    Task LoadMissingEntries() => loadedEndpoints ? ReloadEntries(static entry => !entry.sucessffulLoad) : Task.CompletedTask;

    /// <summary>Loads all data again that fulfils a condition, one after the other.</summary>
    /// <param name="isInBackground">Whether the player sees neither a loading screen nor a message about a failure.</param>
    async Task ReloadOneByOne(Predicate<PreloadEndpointData> condition, bool isInBackground = false)
    {
        if (!loadedEndpoints)
            return;

        foreach (var entry in Entries.FindAll(entry => condition(entry) && CanLoad(entry)))
        {
            if (isInBackground)
                await SilentRequestScope.Run(() => TryLoad(entry));
            else
                await TryLoad(entry);
            SendLoadedEvent([entry]);

            // the player doesn't see a failure in the background, and so can't repeat the request
            if (isInBackground && HasLastUpdateFailed(entry))
                StartRoutine($"try {entry.preloadConfigData.endpointType.UrlPath} again", RetryLater(entry));
        }
    }

    /// <summary>
    /// Returns whether the game still uses old data because the last request has failed. False for data that has never been loaded, because
    /// <see cref="LoadMissingEntries"/> loads it.
    /// </summary>
    static bool HasLastUpdateFailed(PreloadEndpointData entry)
    {
        var hasOldData = entry.lastLoaded is not null;
        return hasOldData && entry.lastLoaded < entry.lastRequested;
    }

    Task ReloadEndpoint(OperationPath endpoint) => ReloadOneByOne(entry => entry.preloadConfigData.endpointType == endpoint, isInBackground: true);

    IEnumerator RetryLater(PreloadEndpointData entry)
    {
        var retryTime = GameTimeController.GetServerCurrentTime().AddSeconds(SecondsUntilRetry);
        yield return new WaitUntil(() => GameTimeController.GetServerCurrentTime() > retryTime);
        ReloadOneByOne(other => other == entry, isInBackground: true).Forget();
    }

    /// <summary>Loads the data again that the page inside this building needs.</summary>
    void ReloadDataOfBuilding(BuildingSaveData building)
    {
        LoadMissingEntries().Forget();
        ReloadOneByOne(entry => IsNeededByBuilding(entry, building)).Forget();
    }

    static bool IsNeededByBuilding(PreloadEndpointData entry, BuildingSaveData building)
    {
        // this is the building's type or, for a building without a type of its own, its id without "_path"
        var featureName = entry.preloadConfigData.featureName;
        return featureName == building.buildingType.ToString()
            || building.buildingConfigId.Equals($"{featureName}_path", StringComparison.OrdinalIgnoreCase);
    }

    /// <summary>
    /// Loads the collections and the catalog again if one of the new items can unlock a story. If not, only reports them as loaded, so that badges for the new
    /// items appear.
    /// </summary>
    Task ReloadForNewItems(List<RuntimeItemData> items)
    {
        var canUnlockStory = items.Exists(static item => !HasAllStoriesInCatalog(item.itemConfigId));
        if (canUnlockStory)
            return ReloadOneByOne(DependsOnItems, isInBackground: true);

        var unchangedEntries = Entries.Where(static entry => DependsOnItems(entry) && CanLoad(entry));
        Send(CreateLoadedEvent(unchangedEntries));
        return Task.CompletedTask;
    }

    static bool DependsOnItems(PreloadEndpointData entry) => entry.preloadConfigData.preloadType == PreloadType.NewItemInventoryUpdated;

    /// <summary>Returns whether the player has already unlocked all stories about a kind of item.</summary>
    static bool HasAllStoriesInCatalog(string itemConfigId)
    {
        var catalogEntry = GameData.Catalog.GetCatalogSaveDataByItemConfigId(itemConfigId);
        return catalogEntry is not null && catalogEntry.numLore >= catalogEntry.itemConfig?.Data.numLore;
    }

    static async Task RunAfterOneSecond(Func<Task> reload)
    {
        await Wait.Milliseconds(1000);
        await reload();
    }

    protected override void OnStep()
    {
        var isLoading = !loadedEndpoints || reloading.IsBusy;
        if (isLoading)
            return;

        // the age of the data needn't be checked in each frame
        if (!HelperCore.IsFrameToUpdate())
            return;

        var isCityPageOpen = GameData.Pages.currentPage == CityPages.Main;
        if (isCityPageOpen && HasOutdatedEntry())
            ReloadOutdatedEntries().Forget();
    }

    bool HasOutdatedEntry()
    {
        foreach (var entry in Entries)
            if (IsOutdated(entry))
                return true;
        return false;
    }

    bool IsOutdated(PreloadEndpointData entry)
    {
        if (entry.preloadConfigData.preloadType != PreloadType.RepeatAfterTime || !CanLoad(entry))
            return false;

        var age = GameTimeController.GetServerCurrentTime() - entry.lastRequested;
        return age?.TotalSeconds > secondsToReload;
    }

    Task ReloadOutdatedEntries() => reloading.RunUnlessBusy(async () =>
    {
        var loaded = new List<PreloadEndpointData>();
        foreach (var entry in Entries.FindAll(IsOutdated))
        {
            await TryLoad(entry);
            loaded.Add(entry);
        }

        SendLoadedEvent(loaded);
    });

    /// <summary>The list of data to load. Each feature adds its own data when the game starts.</summary>
    public sealed class PreloadPlan
    {
        public readonly List<PreloadConfigData> DataToPreload = [];
        public readonly List<FeatureDependencies> EndpointsNeededByFeatures = [];
    }
}
