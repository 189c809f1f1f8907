using Microsoft.AspNetCore.Http;

namespace Tests.Server;

/// <summary>Base class for tests that call the server's operations directly for one player, without network and saving, at a time that the test sets.</summary>
public abstract class OperationsTest : IDisposable
{
    protected static readonly Settings settings = CreateSettings();
    protected static readonly Family[] families = Families.Create(settings);
    protected static readonly Dictionary<string, Operation> operations = families.SelectMany(static family => family.Operations)
        .ToDictionary(static operation => operation.Path);

    readonly string folder = Directory.CreateTempSubdirectory("operations-").FullName;
    protected readonly Store store;

    /// <summary>The player who sends the requests.</summary>
    protected Player Player { get; set; }
    protected DateTime Now { get; set; } = new(2030, 5, 1, 12, 0, 0, DateTimeKind.Utc);

    protected OperationsTest()
    {
        store = new Store(Path.Combine(folder, "players.db"));
        Player = new Player("ada", store, 7);
        new NewPlayers(settings).Begin(Player, Now);
    }

    /// <summary>Creates another player on the same server.</summary>
    protected Player Meet(string id)
    {
        var other = new Player(id, store, 7, Player.World);
        new NewPlayers(settings).Begin(other, Now);
        return other;
    }

    public void Dispose()
    {
        store.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    static Settings CreateSettings()
    {
        var settings = new Settings(Path.Combine(AppContext.BaseDirectory, "content"));
        settings.Prepare();
        return settings;
    }

    /// <param name="headers">An object whose properties are sent as request headers, for GET operations.</param>
    protected T Ask<T>(OperationPath operation, object? body = null, object? headers = null) =>
        (T)new LevelRewards(settings).Around(Player, () => families.Around(Player, Now, () =>
            operations[operation.Path].Answer(Player, new Call(Headers(headers), Encoding.UTF8.GetBytes(GameJson.Write(body ?? new object())), Now))));

    static HeaderDictionary Headers(object? values)
    {
        var headers = new HeaderDictionary();
        foreach (var value in values?.GetType().GetProperties() ?? [])
            headers[value.Name] = value.GetValue(values)!.ToString();
        return headers;
    }

    protected void IsRefused(OperationPath operation, object body) => Assert.Throws<Refusal>(() => Ask<object>(operation, body));

    /// <summary>Gives the player a high level, and enough money and materials for everything.</summary>
    protected void Enrich()
    {
        Player.Status.level = 50;
        (Player.Wallet.sc, Player.Wallet.hc) = (10_000_000, 100_000);
        Player.Wallet.materialsWallet.materialsData.ForEach(static material => material.value = 10_000);
    }

    /// <summary>Marks all rewarded ads as watched, so that none is available for a year.</summary>
    protected void UseUpAds() => Player.Get<WatchedAds>().places =
    [
        .. settings.Get<SettingsGlobalAdsScriptable>().Data.adControlConfig.Select(place => new RewardedAdState
        {
            adControlId = place.id,
            dailyAmountUsed = place.maxPerDay,
            resetDateTime = Now.AddYears(1),
            nextAvailableOn = Now.AddYears(1),
        }),
    ];

    protected BuildingSaveData Building(string pathId) => Player.City.buildingsData.First(building => building.buildingConfigId == pathId);

    /// <summary>Puts a building into normal operation and returns its id.</summary>
    protected string Open(string pathId, int level = 1)
    {
        var building = Building(pathId);
        (building.cityBuildingStatus, building.level, building.minorLevel) = (BuildingStatus.NORMAL, level, 0);
        return building.playerBuildingId;
    }

    protected RuntimeItemData Find(string kind, ItemState state = ItemState.NORMAL)
    {
        var item = Items.Complete(new() { itemConfigId = kind, state = state }, settings, Now);
        Player.Receive(item, Now);
        return item;
    }
}
