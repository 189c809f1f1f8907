namespace Vantor;

/// <summary>Downloads the configuration and passes each section to its database.</summary>
public class InitializeScriptableDatabasesSystem : InitializationSystem
{
    const string buildingsSection = "BuildingsConfig", auctionsSection = "AuctionsConfig", itemsSection = "ItemsConfig", poolsSection = "AuctionPoolConfig";

    protected override async Task<bool> Initialize()
    {
        var configs = await DownloadSections("include", buildingsSection);
        await InitializeDatabase<BuildingPathData[]>(configs, buildingsSection, GameData.Get<DatabaseBuildingsScriptable>().InitializeFromRemote);

        configs = await DownloadSections("include", auctionsSection);
        await InitializeDatabase<SettingsAuctionData[]>(configs, auctionsSection, GameData.Get<DatabaseAuctionsScriptable>().InitializeFromRemote);

        configs = await DownloadSections("exclude",
            $"{poolsSection},{auctionsSection},{buildingsSection},ItemGroupConfig,{itemsSection}", GameUpdateType.ServerTime);
        await InitializeDatabase<LotData[]>(configs, "MapLotsConfig", GameData.Get<DatabaseLotsScriptable>().InitializeFromRemote);
        await InitializeDatabase<StatuesConfig>(configs, "StatuesConfig",
            static config => GameData.Get<DatabaseStatueBuildingsScriptable>().InitializeFromRemote(config?.statues));
        await InitializeDatabase<SettingsMysteryBoxData[]>(configs, "MysteryboxConfig",
            GameData.Get<DatabaseMysteryBoxesScriptable>().InitializeFromRemote);
        var settings = GameData.Get<DatabaseGlobalSettingsScriptable>();
        settings.InitializeFromRemote(await BackgroundWork.Run(() => settings.ReadSections(configs)));
        GameData.Get<DatabaseAdsScriptable>().InitializeFromRemote(await ReadSection<BannerConfig>(configs, "AdBannerConfig"),
            await ReadSection<List<RewardedAdConfig>>(configs, "AdControlConfig"), await ReadSection<GlobalAdsData>(configs, "AdInterstitialConfig"));

        // reads all texts again, because the configuration may contain newer ones
        StringTables.ReloadTexts();

        configs = await DownloadSections("include", itemsSection);
        await InitializeDatabase<ItemData[]>(configs, itemsSection, GameData.Items.InitializeFromRemote);

        configs = await DownloadSections("include", poolsSection);
        await InitializeDatabase<SettingsItemPoolData[]>(configs, poolsSection, GameData.Get<DatabaseAuctionPoolsScriptable>().InitializeFromRemote);

        GameData.Items.InitializeScavengeItems();
        EventManager.Instance.QueueEventUntilThereIsListener(new OnGameConfigsRetrieved());
        return true;
    }

    static async Task<ResponseAllConfigs> DownloadSections(string filterHeader, string sections, params GameUpdateType[] updateTypes)
    {
        var request = new GetAPIWebRequest(EndpointType.GetConfigsForClient) { gameUpdateSettings = GameUpdateSettings.UpdateOnly(updateTypes) };
        request.AddHeader(filterHeader, sections);
        return (await request.Request<ResponseAllConfigs>()).Result!;
    }

    /// <summary>Passes a section to its database. If the section is missing or invalid, the database keeps its stored records.</summary>
    static async Task InitializeDatabase<T>(ResponseAllConfigs configs, string section, Action<T?> initialize) where T : class
    {
        var records = await ReadSection<T>(configs, section);
        try
        {
            initialize(records);
        }
        catch (Exception failure) when (records is not null)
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
