using Microsoft.AspNetCore.Http;

namespace Tests.Server;

/// <summary>Base class for tests that call the server's operations directly for one player, without HTTP. The test sets the time.</summary>
public abstract class OperationsTest : IDisposable
{
    protected static readonly Settings settings = CreateSettings();
    protected static readonly FeatureEndpoints[] endpoints = EndpointPipeline.CreateEndpoints(settings);
    protected static readonly Dictionary<string, ApiOperation> operationsByPath = endpoints.SelectMany(static feature => feature.Operations)
        .ToDictionary(static operation => operation.Path);

    readonly string folder = Directory.CreateTempSubdirectory("operations-").FullName;
    protected readonly GameDatabase database;

    /// <summary>The player who sends the requests. Tests can change to another player.</summary>
    protected Player Player { get; set; }
    protected DateTime Now { get; set; } = new(2030, 5, 1, 12, 0, 0, DateTimeKind.Utc);

    protected OperationsTest()
    {
        database = new GameDatabase(Path.Combine(folder, "players.db"));
        Player = new Player("ada", database, seed: 7);
        new NewPlayerFactory(settings).CreatePlayerIfMissing(Player, Now);
    }

    /// <summary>Creates another player on the same server.</summary>
    protected Player CreateOtherPlayer(string id)
    {
        var other = new Player(id, database, seed: 7, Player.SharedRecords);
        new NewPlayerFactory(settings).CreatePlayerIfMissing(other, Now);
        return other;
    }

    /// <summary>Creates a sample player, who sends the next requests.</summary>
    protected void ChangeToSamplePlayer(SamplePlayerProgress progress)
    {
        Player = new Player("prepared", database, seed: 7, Player.SharedRecords);
        new NewPlayerFactory(settings, progress).CreatePlayerIfMissing(Player, Now);
    }

    public void Dispose()
    {
        database.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    static Settings CreateSettings()
    {
        var settings = new Settings(Path.Combine(AppContext.BaseDirectory, "content"));
        settings.LoadAll();
        return settings;
    }

    /// <summary>Calls an operation of the server, and returns its response.</summary>
    /// <param name="headers">An object whose properties are sent as the headers of the request. GET operations read their parameters from there.</param>
    protected T SendRequest<T>(OperationPath operation, object? body = null, object? headers = null)
    {
        var request = new ApiRequest(CreateHeaders(headers), Encoding.UTF8.GetBytes(GameJson.Serialize(body ?? new object())), Now);
        var handler = operationsByPath[operation.UrlPath].Handler;
        return (T)new LevelRewardMiddleware(settings).RunOperationAndAddLevelRewards(Player,
            () => endpoints.RunOperationWithFeatureUpdates(Player, Now, () => handler(Player, request)));
    }

    static HeaderDictionary CreateHeaders(object? values)
    {
        var headers = new HeaderDictionary();
        foreach (var value in values?.GetType().GetProperties() ?? [])
            headers[value.Name] = value.GetValue(values)!.ToString();
        return headers;
    }

    /// <summary>Checks that the server refuses a request. Unlike a real server, this doesn't undo what the operation has already changed.</summary>
    protected void AssertRefused(OperationPath operation, object body) => Assert.Throws<ApiException>(() => SendRequest<object>(operation, body));

    /// <summary>Gives the player level 50, and enough money and materials for everything.</summary>
    protected void GiveLevelAndMoney()
    {
        Player.Status.level = 50;
        Player.Wallet.Coins = 10_000_000;
        Player.Wallet.Gems = 100_000;
        Player.Wallet.materialsWallet.materialsData.ForEach(static material => material.value = 10_000);
    }

    /// <summary>Marks all rewarded ads as watched, so that the player can't watch any for a year.</summary>
    protected void MarkAllAdsWatched() => Player.Get<WatchedAdsRecord>().places =
    [
        .. settings.Get<SettingsGlobalAdsScriptable>().Data.adControlConfig.Select(location => new RewardedAdState
        {
            adControlId = location.id,
            dailyAmountUsed = location.maxPerDay,
            resetDateTime = Now.AddYears(1),
            nextAvailableOn = Now.AddYears(1),
        }),
    ];

    /// <summary>Links the player's buildings to their settings, as the server does during a request.
    /// Without this, they have no <see cref="BuildingData"/>.</summary>
    protected void LinkCityToSettings() => Player.GetCityWithSettings(settings);

    protected BuildingSaveData GetBuilding(string buildingConfigId) =>
        Player.City.buildingsData.First(building => building.buildingConfigId == buildingConfigId);

    /// <summary>Makes a building available at the given level, and returns its id.</summary>
    protected string OpenBuilding(string buildingConfigId, int level = 1)
    {
        var building = GetBuilding(buildingConfigId);
        building.cityBuildingStatus = BuildingStatus.NORMAL;
        building.level = level;
        building.minorLevel = 0;
        return building.playerBuildingId;
    }

    protected RuntimeItemData GiveItem(string itemConfigId, ItemState state = ItemState.NORMAL)
    {
        var item = ItemFactory.InitializeNewItem(new() { itemConfigId = itemConfigId, state = state }, settings, Now);
        Player.AddNewItem(item, Now);
        return item;
    }
}
