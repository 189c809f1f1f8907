namespace Vantor;

/// <summary>Loads data from the server before the player opens the page that needs it. Loads it again when it may have changed.</summary>
public class PreloadScriptablesController : InitializationSystem
{
    const float SecondsUntilRetry = 20;

    public int secondsToReload = 300;

    /// <summary>
    /// Returns whether the player has already unlocked all stories about a kind of item. Another item of this kind then changes nothing in the catalog.
    /// </summary>
    public Func<string, bool> hasAllStoriesInCatalog = static itemConfigId =>
        GameData.Catalog.GetCatalogSaveDataByItemConfigId(itemConfigId) is { } catalogEntry
        && catalogEntry.numLore >= catalogEntry.itemConfig?.Data.numLore;

    readonly RuntimePreloadScriptable runtimePreload = GameData.Get<RuntimePreloadScriptable>();
    readonly RuntimePagesScriptable runtimePages = GameData.Get<RuntimePagesScriptable>();
    readonly RuntimePlayerDataScriptable runtimePlayerData = GameData.Get<RuntimePlayerDataScriptable>();
    readonly Listeners listeners = new();

    readonly SingleTaskRunner reloading = new();
    bool loadedEndpoints;

    public PreloadPlan plan { private get; set; } = World.Current.GetSingleton<PreloadPlan>();

    List<PreloadEndpointData> Entries => runtimePreload.Data.preloadEndpointsData;

    protected override void OnCreated() => listeners
        .Add<TriggerChangePage>(change =>
        {
            if (change.pageState == CityPages.Main)
                RunAfterOneSecond(() => ReloadType(PreloadType.AlwaysReturnCityBuilding));
        })
        .Add<OnNewItemsInInventory>(found => RunAfterOneSecond(() => ReloadForNewItems(found.newItems)))
        .Add<OnRepairBuilding>(change => ReloadBuilding(change.buildingSaveData))
        .Add<OnCompleteBuilding>(change => ReloadBuilding(change.buildingSaveData))
        .Add<OnUpgradeBuilding>(change => ReloadBuilding(change.buildingSaveData))
        .Add<OnUpgradeCompleteBuilding>(change => ReloadBuilding(change.buildingSaveData))
        .Add<OnUnlockFeature>(_ => LoadMissingEntries().Forget())
        .Add<TriggerLoadAgainEndpoint>(command =>
            ReloadOneByOne(entry => entry.preloadConfigData.endpointType == command.endpointType, isInBackground: true).Forget());

    protected override void OnDestroyed() => listeners.RemoveAll();

    protected override async Task<bool> Initialize()
    {
        loadedEndpoints = false;
        runtimePreload.ResetScriptable();
        runtimePreload.Data.featureDependencies = [.. plan.EndpointsNeededByFeatures];
        await LoadNewEntries(plan.DataToPreload.FindAll(static endpoint => endpoint.mandatoryLoad));
        var loaded = await LoadNewEntries(plan.DataToPreload.FindAll(static endpoint => !endpoint.mandatoryLoad));
        loadedEndpoints = true;
        SendLoadedEvent(loaded);
        return true;
    }

    async Task<List<PreloadEndpointData>> LoadNewEntries(List<PreloadConfigData> endpoints)
    {
        var entries = endpoints.ConvertAll(static endpoint => new PreloadEndpointData(endpoint));
        Entries.AddRange(entries);
        await LoadTogether(entries);
        return entries;
    }

    /// <summary>Loads several kinds of data at the same time. If one of them can't be loaded, logs the error and still loads the others.</summary>
    static Task LoadTogether(List<PreloadEndpointData> entries) => Task.WhenAll(entries.ConvertAll(TryLoad));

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

    void SendLoadedEvent(List<PreloadEndpointData> entries)
    {
        if (entries.Count > 0)
            Send(new OnLoadedEndpoints([.. entries.Select(static entry => entry.preloadConfigData.endpointType)]));
    }

    bool CanLoad(PreloadEndpointData entry) => entry.preloadConfigData.canLoadDuringVisit || !runtimePlayerData.Data.isVisitingCity;

    async Task ReloadEntries(Predicate<PreloadEndpointData> condition)
    {
        var entries = Entries.FindAll(entry => condition(entry) && CanLoad(entry));
        await LoadTogether(entries);
        SendLoadedEvent(entries);
    }

    Task ReloadType(PreloadType type) => ReloadEntries(entry => entry.preloadConfigData.preloadType == type);

    Task LoadMissingEntries() => loadedEndpoints ? ReloadEntries(static entry => !entry.sucessffulLoad) : Task.CompletedTask;

    async Task ReloadOneByOne(Predicate<PreloadEndpointData> condition, bool isInBackground = false)
    {
        if (!loadedEndpoints)
            return;

        foreach (var entry in Entries.FindAll(entry => condition(entry) && CanLoad(entry)))
        {
            await (isInBackground ? SilentRequestScope.Run(() => TryLoad(entry)) : TryLoad(entry));
            SendLoadedEvent([entry]);

            // if the background request has failed, the data is older than the request; load the data again later, because the player hasn't seen the failure
            // and can't repeat the request
            if (isInBackground && entry.sucessffulLoad && !(entry.lastLoaded >= entry.lastRequested))
                StartRoutine($"try {entry.preloadConfigData.endpointType.UrlPath} again", RetryLater(entry));
        }
    }

    IEnumerator RetryLater(PreloadEndpointData entry)
    {
        var retryTime = GameTimeController.GetServerCurrentTime().AddSeconds(SecondsUntilRetry);
        yield return new WaitUntil(() => GameTimeController.GetServerCurrentTime() > retryTime);
        ReloadOneByOne(other => other == entry, isInBackground: true).Forget();
    }

    void ReloadBuilding(BuildingSaveData building)
    {
        LoadMissingEntries().Forget();
        // featureName is the building's type. For a building without a type of its own, it is the building's id without "_path"
        ReloadOneByOne(entry => entry.preloadConfigData.featureName is var feature
            && (feature == $"{building.buildingType}" || building.buildingConfigId.Equals($"{feature}_path", StringComparison.OrdinalIgnoreCase))).Forget();
    }

    Task ReloadForNewItems(List<RuntimeItemData> items)
    {
        if (items.Exists(item => !hasAllStoriesInCatalog(item.itemConfigId)))
            // reload the collections and the catalog in the background, so that no loading screen interrupts the player
            return ReloadOneByOne(static entry => entry.preloadConfigData.preloadType == PreloadType.NewItemInventoryUpdated, isInBackground: true);

        Send(new OnLoadedEndpoints([.. Entries
            .Where(entry => entry.preloadConfigData.preloadType == PreloadType.NewItemInventoryUpdated && CanLoad(entry))
            .Select(static entry => entry.preloadConfigData.endpointType)]));
        return Task.CompletedTask;
    }

    static void RunAfterOneSecond(Func<Task> reload)
    {
        Run().Forget();

        async Task Run()
        {
            await Wait.Milliseconds(1000);
            await reload();
        }
    }

    protected override void OnStep()
    {
        if (loadedEndpoints && !reloading.IsBusy && Entries.Count > 0 && HelperCore.IsFrameToUpdate()
            && runtimePages.Data.currentPage == CityPages.Main && HasOutdatedEntry())
            ReloadOutdatedEntries().Forget();
    }

    bool HasOutdatedEntry()
    {
        foreach (var entry in Entries)
            if (IsOutdated(entry))
                return true;
        return false;
    }

    bool IsOutdated(PreloadEndpointData entry) => entry.preloadConfigData.preloadType == PreloadType.RepeatAfterTime
        && entry.lastRequested is { } requested && (GameTimeController.GetServerCurrentTime() - requested).TotalSeconds > secondsToReload && CanLoad(entry);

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
