namespace Vantor;

/// <summary>Downloads the configuration and passes each section to its database.</summary>
public class InitializeScriptableDatabasesSystem : InitializationSystem
{
    const string buildings = "BuildingsConfig", auctions = "AuctionsConfig", items = "ItemsConfig", pools = "AuctionPoolConfig";

    protected override async Task<bool> Initialize()
    {
        var configs = await Download("include", buildings);
        await Fill<BuildingPathData[]>(configs, buildings, DataContainers.Get<DatabaseBuildingsScriptable>().InitializeFromRemote);

        configs = await Download("include", auctions);
        await Fill<SettingsAuctionData[]>(configs, auctions, DataContainers.Get<DatabaseAuctionsScriptable>().InitializeFromRemote);

        configs = await Download("exclude", $"{pools},{auctions},{buildings},ItemGroupConfig,{items}", GameUpdateType.ServerTime);
        await Fill<LotData[]>(configs, "MapLotsConfig", DataContainers.Get<DatabaseLotsScriptable>().InitializeFromRemote);
        await Fill<StatuesConfig>(configs, "StatuesConfig",
            static config => DataContainers.Get<DatabaseStatueBuildingsScriptable>().InitializeFromRemote(config?.statues));
        await Fill<SettingsMysteryBoxData[]>(configs, "MysteryboxConfig", DataContainers.Get<DatabaseMysteryBoxesScriptable>().InitializeFromRemote);
        var settings = DataContainers.Get<DatabaseGlobalSettingsScriptable>();
        settings.InitializeFromRemote(await BackgroundWork.Run(() => settings.Read(configs)));
        DataContainers.Get<DatabaseAdsScriptable>().InitializeFromRemote(await Read<BannerConfig>(configs, "AdBannerConfig"),
            await Read<List<RewardedAdConfig>>(configs, "AdControlConfig"), await Read<GlobalAdsData>(configs, "AdInterstitialConfig"));
        // reads all texts again, because the configuration may contain newer ones
        StringTables.Reload();

        configs = await Download("include", items);
        await Fill<ItemData[]>(configs, items, DataContainers.Get<DatabaseItemsScriptable>().InitializeFromRemote);

        configs = await Download("include", pools);
        await Fill<SettingsItemPoolData[]>(configs, pools, DataContainers.Get<DatabaseAuctionPoolsScriptable>().InitializeFromRemote);

        DataContainers.Get<DatabaseItemsScriptable>().InitializeScavengeItems();
        EventManager.Instance.QueueEventUntilThereIsListener(new OnGameConfigsRetrieved());
        return true;
    }

    static async Task<ResponseAllConfigs> Download(string filterHeader, string sections, params GameUpdateType[] updateTypes)
    {
        var request = new GetAPIWebRequest(EndpointType.GetConfigsForClient) { gameUpdateSettings = GameUpdateSettings.Only(updateTypes) };
        request.AddHeader(filterHeader, sections);
        return (await request.Request<ResponseAllConfigs>()).Result!;
    }

    /// <summary>Passes a section to its database. If the section is missing or invalid, the database keeps its stored records.</summary>
    static async Task Fill<T>(ResponseAllConfigs configs, string section, Action<T?> initialize) where T : class
    {
        var records = await Read<T>(configs, section);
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
    static Task<T?> Read<T>(ResponseAllConfigs configs, string section) => BackgroundWork.Run(() =>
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
