using System.Text.Json;
using Engine;
using Oskel.Events;
using Vantor.Databases;
using Vantor.Events;
using Vantor.SettingsData;
using Vantor.Web;

namespace Vantor;

/// <summary>Downloads the configuration and hands each section to the container that serves it.</summary>
public class InitializeScriptableDatabasesSystem : InitializationSystem
{
    const string buildings = "BuildingsConfig", auctions = "AuctionsConfig", items = "ItemsConfig", pools = "AuctionPoolConfig";

    protected override async Task<bool> Initialize()
    {
        var configs = await Download("include", buildings);
        Containers.Get<DatabaseBuildingsScriptable>().InitializeFromRemote(await Read<BuildingPathData[]>(configs, buildings));

        configs = await Download("include", auctions);
        Containers.Get<DatabaseAuctionsScriptable>().InitializeFromRemote(await Read<SettingsAuctionData[]>(configs, auctions));

        configs = await Download("exclude", $"{pools},{auctions},{buildings},ItemGroupConfig,{items}", GameUpdateType.ServerTime);
        Containers.Get<DatabaseLotsScriptable>().InitializeFromRemote(await Read<LotData[]>(configs, "MapLotsConfig"));
        Containers.Get<DatabaseStatueBuildingsScriptable>().InitializeFromRemote((await Read<StatuesConfig>(configs, "StatuesConfig"))?.statues);
        Containers.Get<DatabaseMysteryBoxesScriptable>().InitializeFromRemote(await Read<SettingsMysteryBoxData[]>(configs, "MysteryboxConfig"));
        var settings = Containers.Get<DatabaseGlobalSettingsScriptable>();
        settings.InitializeFromRemote(await Task.Run(() => settings.Read(configs)));
        Containers.Get<DatabaseAdsScriptable>().InitializeFromRemote(await Read<BannerConfig>(configs, "AdBannerConfig"),
            await Read<List<RewardedAdConfig>>(configs, "AdControlConfig"), await Read<GlobalAdsData>(configs, "AdInterstitialConfig"));
        // the server may have better words
        StringTables.Reload();

        configs = await Download("include", items);
        Containers.Get<DatabaseItemsScriptable>().InitializeFromRemote(await Read<ItemData[]>(configs, items));

        configs = await Download("include", pools);
        Containers.Get<DatabaseAuctionPoolsScriptable>().InitializeFromRemote(await Read<SettingsItemPoolData[]>(configs, pools));

        Containers.Get<DatabaseItemsScriptable>().InitializeScavengeItems();
        EventManager.Instance.QueueEventUntilThereIsListener(new OnGameConfigsRetrieved());
        return true;
    }

    static async Task<ResponseAllConfigs> Download(string choice, string sections, params GameUpdateType[] blocks)
    {
        var request = new GetAPIWebRequest(EndpointType.GetConfigsForClient) { gameUpdateSettings = GameUpdateSettings.Only(blocks) };
        request.AddHeader(choice, sections);
        return (await request.Request<ResponseAllConfigs>()).Result!;
    }

    /// <summary>None for a section that is missing or can't be read; then its stored records serve.</summary>
    static Task<T?> Read<T>(ResponseAllConfigs configs, string section) => Task.Run(() =>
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
