using Microsoft.AspNetCore.Http;
using static Vantor.EndpointType;

namespace Tests.Server;

/// <summary>Sends random requests to the server at random times, with ids of the player's own items and buildings.</summary>
public sealed class RandomRequestsTests : OperationsTest
{
    static readonly EndpointType[] testedEndpoints =
    [
        PostUnlockLot, PostRepairBuilding, PostPurchaseBuilding, PostCompleteBuilding, PostHurryUpBuilding, PostUpgradeBuilding, PostMinorUpgradeBuilding,
        PostCompleteUpgradeBuilding, PostCollectBuilding, PostBuildingCollectAll, PostArchiveBuilding, PostUnarchiveBuilding, PostAddSquareStatueBuilding,
        PostRemoveSquareStatueBuilding, PostUpgradeSquareStatueBuilding, PostCollectSquareStatueBuilding, PosRepairStatueBuilding, PostVisitCity,
        PostRepairVisitRoadMaintenance, PostRepairPlayerCityMaintenance, GetUpdateMaintenances,
        PostParkingSpotBuy, PostParkingSpotAddItem, PostParkingSpotRemoveItem,
        PostApplySkin, PostRemoveSkin, PostPurchaseStoreItem,
    ];

    readonly ApiOperationRunner operationRunner;
    Player player = null!;

    public RandomRequestsTests() => operationRunner = new(database, new(settings), new(settings), new(settings));

    /// <summary>Calls an operation. The server may refuse the request, but any other exception fails the test.</summary>
    void RunOperation(ApiOperation operation, object? body = null) =>
        operationRunner.RunOperation("wild", "", operation,
            new ApiRequest(new HeaderDictionary(), Encoding.UTF8.GetBytes(GameJson.Serialize(body ?? new object())), Now));

    static string?[] GetIds<T>(IEnumerable<T> objects, Func<T, string> getId) => [.. objects.Select(getId), "nobody's", null];

    [Fact]
    public void City_data_stays_valid_after_random_requests()
    {
        var random = new Random(1);
        string?[] paths = GetIds(settings.Get<DatabaseBuildingsScriptable>().RecordContainers, static path => path.Data.id),
            lots = GetIds(settings.Get<DatabaseLotsScriptable>().RecordContainers, static lot => lot.Data.id),
            statues = GetIds(settings.Get<DatabaseStatueBuildingsScriptable>().RecordContainers, static statue => statue.Data.id);
        var skins = settings.Get<SettingsSkinsScriptable>().Data.skins;
        RunOperation(new ApiOperation(HTTPVerb.POST, "", (newPlayer, _) =>
        {
            player = newPlayer;
            player.Status.level = 30;
            (player.Wallet.sc, player.Wallet.hc) = (2_000_000, 5_000);
            player.Wallet.materialsWallet.materialsData.ForEach(static material => material.value = 2_000);
            player.Get<CollectionsRecord>().collections
                .AddRange(statues.OfType<string>().Select(static statue => new CollectionSaveData { collectionId = statue, timesCompleted = 2 }));
            return new object();
        }));

        for (var time = 0; time < 3000; time++)
        {
            Now = Now.AddSeconds(random.Next(4) == 0 ? random.Next(20_000) : 1);
            var city = player.City;
            var building = Pick([.. GetIds(city.buildingsData.Concat(city.archivedBuildingsData), static savedBuilding => savedBuilding.playerBuildingId),
                .. city.statuesData.Select(static statue => statue.playerBuildingId)]);
            var skin = random.Next(20) == 0 ? new() { id = "nobody's" } : Pick([.. skins]);
            RunOperation(operationsByPath[EndpointPaths.GetPath(Pick(testedEndpoints))!], new
            {
                skinConfigId = skin.id,
                skin.gameProductId,
                placement = SkinPlacementData.CreatePlacementId(skin.type, skin.subType,
                    Pick([.. city.buildingsData.Select(static savedBuilding => savedBuilding.playerBuildingId), "", "room1", "room9"])),
                playerBuildingId = building,
                placementBuildingId = Pick(GetIds(city.buildingsData.Where(static savedBuilding => savedBuilding.buildingType == BuildingType.STATUE_SQUARE),
                    static savedBuilding => savedBuilding.playerBuildingId)),
                buildingConfigId = Pick(paths),
                lotConfigId = Pick(lots),
                statueConfigId = Pick(statues),
                boughtHC = random.Next(3) == 0,
                watchedAd = random.Next(2) == 0,
                targetLevel = random.Next(-1, 7),
                paidBonus = Pick(["ad", "hc", ""]),
                cityMaintenanceId = random.Next(2) == 0 ? building : $"{random.Next(12)}",
                parkingSpotId = $"{random.Next(12)}_parking_spot",
                playerItemId = Pick(GetIds(player.Inventory.itemsData, static item => item.playerItemId)),
            });
            AssertCityIsValid();
        }

        T Pick<T>(T[] choices) => choices[random.Next(choices.Length)];
    }

    void AssertCityIsValid()
    {
        var (city, wallet, damage) = (player.AssignSettingsToCity(settings), player.Wallet, player.Get<PlayerCityMaintenanceData>());
        Assert.True(wallet is { sc: >= 0, hc: >= 0, socialCoin: >= 0, busTicket: >= 0 }
            && wallet.materialsWallet.materialsData.TrueForAll(static material => material.value >= 0));
        string?[] occupied = [.. city.buildingsData.Select(static building => building.lotConfigId),
            .. city.statuesData.Select(static statue => statue.lotConfigId)];
        Assert.Equal(occupied.Length, occupied.Intersect(city.lotsData.Select(static lot => lot.lotConfigId)).Count());
        Assert.All(city.buildingsData,
            static building => Assert.True(building.cityBuildingStatus != BuildingStatus.BUILDING || building.endDateTime is not null,
                "a building under construction has no completion time"));
        Assert.All(city.buildingsData, static building => Assert.InRange(building.minorLevel, 0, building.GetBuildingData()!.GetLastMinorLevel()));
        Assert.Equal(city.statueSquareData.Count, city.statueSquareData.Select(static statue => statue.statueConfigId).Distinct().Count());
        var skins = player.Get<PlayerSkinsData>();
        Assert.Equal(skins.unlocked.Count, skins.unlocked.Select(static skin => skin.skinConfigId).Distinct().Count());
        Assert.All(skins.applied.SelectMany(static kind => kind.placement),
            place => Assert.NotNull(skins.GetUnlockedSkinById(Assert.Single(place.usedSkins).skinConfigId)));
        // the list of damage must match the damaged buildings, including archived ones, which keep their damage
        Assert.Equal(city.buildingsData.Concat(city.archivedBuildingsData)
            .Where(static building => building.cityBuildingStatus == BuildingStatus.MAINTENANCE).Select(static building => building.playerBuildingId).Order(),
            (damage.rentHouse.activeMaintenance ?? []).Concat(damage.statueSquare.activeMaintenance ?? []).Select(static job => job.id).Order());
    }
}
