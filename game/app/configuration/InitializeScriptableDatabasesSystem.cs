namespace Vantor;

/// <summary>Downloads the configuration and passes each section to its database.</summary>
public class InitializeScriptableDatabasesSystem : InitializationSystem
{
    const string buildingsSection = "BuildingsConfig", auctionsSection = "AuctionsConfig", itemsSection = "ItemsConfig", poolsSection = "AuctionPoolConfig";

    /// <summary>Downloads the largest sections one by one, and all others together.</summary>
    protected override async Task<bool> Initialize()
    {
        await DownloadDatabase<BuildingPathData[]>(buildingsSection, GameData.Get<DatabaseBuildingsScriptable>().InitializeFromRemote);
        await DownloadDatabase<SettingsAuctionData[]>(auctionsSection, GameData.Get<DatabaseAuctionsScriptable>().InitializeFromRemote);
        await DownloadOtherSections();

        // reads all texts again, because the configuration may contain newer ones
        StringTables.ReloadTexts();

        await DownloadDatabase<ItemData[]>(itemsSection, GameData.Items.InitializeFromRemote);
        await DownloadDatabase<SettingsItemPoolData[]>(poolsSection, GameData.Get<DatabaseAuctionPoolsScriptable>().InitializeFromRemote);
        GameData.Items.InitializeScavengeItems();

        EventManager.Instance.QueueEventUntilThereIsListener(new OnGameConfigsRetrieved());
        return true;
    }

    /// <summary>Downloads a single section of the configuration, and passes it to its database.</summary>
    static async Task DownloadDatabase<T>(string section, Action<T?> initialize) where T : class
    {
        var configs = await DownloadSections(filterHeader: "include", section);
        await InitializeDatabase(configs, section, initialize);
    }

    /// <summary>Downloads all sections that aren't downloaded one by one. The response also sets the game's clock.</summary>
    static async Task DownloadOtherSections()
    {
        // the game doesn't use the section ItemGroupConfig
        const string excludedSections = $"{poolsSection},{auctionsSection},{buildingsSection},ItemGroupConfig,{itemsSection}";
        var configs = await DownloadSections(filterHeader: "exclude", excludedSections, GameUpdateType.ServerTime);

        await InitializeDatabase<LotData[]>(configs, "MapLotsConfig", GameData.Get<DatabaseLotsScriptable>().InitializeFromRemote);
        await InitializeDatabase<StatuesConfig>(configs, "StatuesConfig",
            static config => GameData.Get<DatabaseStatueBuildingsScriptable>().InitializeFromRemote(config?.statues));
        await InitializeDatabase<SettingsMysteryBoxData[]>(configs, "MysteryboxConfig",
            GameData.Get<DatabaseMysteryBoxesScriptable>().InitializeFromRemote);
        await InitializeGlobalSettings(configs);
        await InitializeAds(configs);
    }

    static async Task InitializeGlobalSettings(ResponseAllConfigs configs)
    {
        var settings = GameData.Get<DatabaseGlobalSettingsScriptable>();
        var sections = await BackgroundWork.Run(() => settings.ReadSections(configs));
        settings.InitializeFromRemote(sections);
    }

    static async Task InitializeAds(ResponseAllConfigs configs)
    {
        var bannerAds = await ReadSection<BannerConfig>(configs, "AdBannerConfig");
        var rewardedAds = await ReadSection<List<RewardedAdConfig>>(configs, "AdControlConfig");
        var interstitialAds = await ReadSection<GlobalAdsData>(configs, "AdInterstitialConfig");
        GameData.Get<DatabaseAdsScriptable>().InitializeFromRemote(bannerAds, rewardedAds, interstitialAds);
    }

    /// <param name="filterHeader">"include" to download only the given sections, "exclude" to download all others.</param>
    /// <param name="sections">The names of the sections, separated by commas.</param>
    /// <param name="updateTypes">The parts of the game state that the response updates.</param>
    static async Task<ResponseAllConfigs> DownloadSections(string filterHeader, string sections, params GameUpdateType[] updateTypes)
    {
        var request = new GetAPIWebRequest(EndpointType.GetConfigsForClient) { gameUpdateSettings = GameUpdateSettings.UpdateOnly(updateTypes) };
        request.AddHeader(filterHeader, sections);
        var result = await request.Request<ResponseAllConfigs>();
        return result.Result!;
    }

    /// <summary>Passes a section to its database. If the section is missing or invalid, the database uses its stored records instead.</summary>
    /// <param name="initialize">Gets the records of the section, or null if the database must use its stored ones.</param>
    static async Task InitializeDatabase<T>(ResponseAllConfigs configs, string section, Action<T?> initialize) where T : class
    {
        var downloadedRecords = await ReadSection<T>(configs, section);
        try
        {
            initialize(downloadedRecords);
        }
        catch (Exception failure) when (downloadedRecords is not null)
        {
            Log.Exception(failure, $"settings \"{section}\"");
            initialize(null);
        }
    }

    /// <summary>Reads a section on a background thread. Returns null if it is missing or invalid.</summary>
    static Task<T?> ReadSection<T>(ResponseAllConfigs configs, string section) => BackgroundWork.Run(() =>
    {
        try
        {
            return configs.Read<T>(section);
        }
        catch (JsonException failure)
        {
            Log.Exception(failure, $"settings \"{section}\"");
            return default;
        }
    });
}
