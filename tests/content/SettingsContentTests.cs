using System.Text.Json;
using System.Text.Json.Serialization;
using Vantor;
using Vantor.Databases;
using Vantor.SettingsData;

namespace Tests.Content;

public sealed class SettingsContentTests
{
    static readonly SettingsFolder folder = new(Path.Combine(AppContext.BaseDirectory, "content", "settings"));

    /// <summary>Reads a section and fails at every key that no field has.</summary>
    static T ReadStrictly<T>(string section) where T : class
    {
        var options = GameJson.Create();
        options.UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow;
        return JsonSerializer.Deserialize<T>(folder.ReadJson(section), options)!;
    }

    [Fact]
    public void Every_section_is_known_and_reads()
    {
        var faults = new List<string>();
        var settings = new DatabaseGlobalSettingsScriptable(new SettingsFolder(Path.Combine(AppContext.BaseDirectory, "content", "settings"), Report), Report);
        settings.InitializeFromLocal();
        foreach (var part in settings.Parts.OfType<IDatabaseScriptable>())
            part.InitializeFromLocal();
        Assert.Empty(faults);

        void Report(string what, Exception? failure) => faults.Add($"{what}: {failure?.Message}");
    }

    [Fact]
    public void What_the_game_cant_do_without_is_there()
    {
        Assert.Empty(new[]
        {
            "BuildingsConfig", "MapLotsConfig", "StatuesConfig", "MysteryboxConfig", "AdInterstitialConfig", "AuctionsConfig", "ItemsConfig",
            "AuctionPoolConfig", "StoreItemConfig", "HaulShopCarConfig", "FrameItemsConfig",
        }.Except(folder.Sections));
        var economy = ReadStrictly<EconomyConfigData>("EconomyConfig");
        Assert.True(economy is { costsPerMinutes.Length: > 0, energyLimitsPerLevel.Length: > 0, collectAllRanges.Length: > 0,
            secondsToWinEnergy: > 0, secondsToWinTicket: > 0, amountScPerHc: > 0 });
        Assert.Equal(economy.energyLimitsPerLevel.Select(static entry => entry.level).Order(), economy.energyLimitsPerLevel.Select(static entry => entry.level));
    }

    [Fact]
    public void Auctions_boxes_and_packs_name_what_exists()
    {
        var items = ReadStrictly<ItemData[]>("ItemsConfig").Select(static item => item.id).ToHashSet();
        var pools = ReadStrictly<SettingsItemPoolData[]>("AuctionPoolConfig");
        Assert.Empty(pools.SelectMany(static pool => pool.items).Select(static item => item.itemConfigId).Except(items));

        var auctions = ReadStrictly<SettingsAuctionData[]>("AuctionsConfig").SelectMany(static auction => auction.defaultPoolSpawn)
            .SelectMany(static spawn => spawn.pools).Select(static pool => pool.poolConfigId);
        var boxes = ReadStrictly<SettingsMysteryBoxData[]>("MysteryboxConfig").Select(static box => box.itemRewards?.poolConfigId).OfType<string>();
        Assert.Empty(auctions.Concat(boxes).Except(pools.Select(static pool => pool.id)));

        var store = ReadStrictly<StoreData>("StoreItemConfig");
        var packs = ReadStrictly<EconomyConfigData>("EconomyConfig").lowResourcesConfig!;
        Assert.Empty(packs.recommendedScPacks.Concat(packs.recommendedHcPacks).Concat(packs.recommendedEnergyPacks).Select(static pack => pack.productId)
            .Except(store.products.Select(static product => product.gameProductId)));
        Assert.NotEmpty(ReadStrictly<SettingsCarData[]>("HaulShopCarConfig"));
        Assert.True(ReadStrictly<PlayerLevelData>("PlayerLevelConfig").GetMaxLevel() > 1);
        Assert.NotEmpty(ReadStrictly<SettingsGlobalGameplayData>("GlobalGameplayConfig").globalAuctionConfig.investmentRanges);
        Assert.NotEmpty(ReadStrictly<FeatureTogglesData>("FeatureTogglesConfig").features);
        Assert.Empty(ReadStrictly<TutorialsConfigData>("TutorialsConfig").tutorials);
    }
}
