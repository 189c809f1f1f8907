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
    readonly Random random = new(1);
    Player player = null!;

    public RandomRequestsTests() => operationRunner = new(database, new(settings), new(settings), new(settings));

    /// <summary>Calls an operation. The server may refuse the request, but any other exception fails the test.</summary>
    void RunOperation(ApiOperation operation, object? body = null) =>
        operationRunner.RunOperation("wild", "", operation,
            new ApiRequest(new HeaderDictionary(), Encoding.UTF8.GetBytes(GameJson.Serialize(body ?? new object())), Now));

    [Fact]
    public void City_data_stays_valid_after_random_requests()
    {
        CreatePlayer();
        for (var time = 0; time < 3000; time++)
        {
            // most requests follow each other at once, and every fourth comes up to five hours later
            var isDelayed = random.Next(4) == 0;
            Now = Now.AddSeconds(isDelayed ? random.Next(20_000) : 1);

            // sends random values to one of the operations
            var body = CreateRandomBody();
            var path = EndpointPaths.GetPath(Pick(testedEndpoints))!;
            RunOperation(operationsByPath[path], body);
            AssertPlayerDataIsValid();
        }
    }

    /// <summary>Creates a player who has enough for many requests, but not for all.</summary>
    void CreatePlayer() => RunOperation(new ApiOperation(HTTPVerb.POST, "", (newPlayer, _) =>
    {
        player = newPlayer;
        player.Status.level = 30;
        player.Wallet.Coins = 2_000_000;
        player.Wallet.Gems = 5_000;
        player.Wallet.materialsWallet.materialsData.ForEach(static material => material.value = 2_000);
        player.Get<CollectionsRecord>().collections.AddRange(settings.Get<DatabaseStatueBuildingsScriptable>().RecordContainers
            .Select(static statue => new CollectionSaveData { collectionId = statue.Data.id, timesCompleted = 2 }));
        return new object();
    }));

    /// <summary>Creates the body of a request with a random value for each field that any of the tested operations reads.</summary>
    object CreateRandomBody()
    {
        var city = player.City;
        var statueSquares = city.buildingsData.Where(static building => building.buildingType == BuildingType.STATUE_SQUARE);
        string?[] buildingAndStatueIds =
        [
            .. GetIds(city.buildingsData.Concat(city.archivedBuildingsData), static building => building.playerBuildingId),
            .. city.statuesData.Select(static statue => statue.playerBuildingId),
        ];
        var buildingId = Pick(buildingAndStatueIds);

        // every twentieth request names an unknown skin
        var skin = random.Next(20) == 0 ? new() { id = "nobody's" } : Pick([.. settings.Get<SettingsSkinsScriptable>().Data.skins]);

        // skins belong to a building, to the whole city or to a room of the gallery
        var skinPlace = Pick([.. city.buildingsData.Select(static building => building.playerBuildingId), "", "room1", "room9"]);
        return new
        {
            skinConfigId = skin.id,
            skin.gameProductId,
            placement = SkinPlacementData.CreatePlacementId(skin.type, skin.subType, skinPlace),
            playerBuildingId = buildingId,
            placementBuildingId = Pick(GetIds(statueSquares, static square => square.playerBuildingId)),
            buildingConfigId = Pick(GetIds(settings.Get<DatabaseBuildingsScriptable>().RecordContainers, static path => path.Data.id)),
            lotConfigId = Pick(GetIds(settings.Get<DatabaseLotsScriptable>().RecordContainers, static lot => lot.Data.id)),
            statueConfigId = Pick(GetIds(settings.Get<DatabaseStatueBuildingsScriptable>().RecordContainers, static statue => statue.Data.id)),
            boughtHC = random.Next(3) == 0,
            watchedAd = random.Next(2) == 0,
            targetLevel = random.Next(-1, 7),
            paidBonus = Pick(["ad", "hc", ""]),
            cityMaintenanceId = random.Next(2) == 0 ? buildingId : $"{random.Next(12)}",
            parkingSpotId = $"{random.Next(12)}_parking_spot",
            playerItemId = Pick(GetIds(player.Inventory.itemsData, static item => item.playerItemId)),
        };
    }

    T Pick<T>(T[] choices) => choices[random.Next(choices.Length)];

    /// <summary>Returns the ids of these objects, and also an unknown and a missing one.</summary>
    static string?[] GetIds<T>(IEnumerable<T> objects, Func<T, string> getId) => [.. objects.Select(getId), "nobody's", null];

    void AssertPlayerDataIsValid()
    {
        var city = player.GetCityWithSettings(settings);
        AssertWalletIsValid();
        AssertLotsAreValid(city);

        foreach (var building in city.buildingsData)
        {
            if (building.cityBuildingStatus == BuildingStatus.BUILDING)
                Assert.True(building.endDateTime is not null, "a building under construction has no completion time");
            Assert.InRange(building.minorLevel, 0, building.GetBuildingData()!.GetLastMinorLevel());
        }

        // each statue can stand on only one square
        Assert.Distinct(city.statueSquareData.Select(static statue => statue.statueConfigId));
        AssertSkinsAreValid();
        AssertDamageIsValid(city);
    }

    /// <summary>Checks that each building and statue stands on a lot of its own, which the player owns.</summary>
    static void AssertLotsAreValid(PlayerCityData city)
    {
        string?[] usedLots =
            [.. city.buildingsData.Select(static building => building.lotConfigId), .. city.statuesData.Select(static statue => statue.lotConfigId)];
        Assert.Distinct(usedLots);
        Assert.Empty(usedLots.Except(city.lotsData.Select(static lot => lot.lotConfigId)));
    }

    /// <summary>Checks that no amount of money or material is negative.</summary>
    void AssertWalletIsValid()
    {
        Assert.True(player.Wallet.Coins >= 0);
        Assert.True(player.Wallet.Gems >= 0);
        Assert.True(player.Wallet.socialCoin >= 0);
        Assert.True(player.Wallet.busTicket >= 0);
        Assert.All(player.Wallet.materialsWallet.materialsData, static material => Assert.True(material.value >= 0));
    }

    /// <summary>Checks that the player has each skin only once, and that each place uses a single skin that the player has.</summary>
    void AssertSkinsAreValid()
    {
        var skins = player.Get<PlayerSkinsData>();
        Assert.Distinct(skins.unlocked.Select(static skin => skin.skinConfigId));
        foreach (var place in skins.applied.SelectMany(static kind => kind.placement))
            Assert.NotNull(skins.GetUnlockedSkinById(Assert.Single(place.usedSkins).skinConfigId));
    }

    /// <summary>Checks that the list of damage matches the damaged buildings, including archived ones, which keep their damage.</summary>
    void AssertDamageIsValid(PlayerCityData city)
    {
        var damagedBuildings = city.buildingsData.Concat(city.archivedBuildingsData)
            .Where(static building => building.cityBuildingStatus == BuildingStatus.MAINTENANCE);
        var damage = player.Get<PlayerCityMaintenanceData>();
        var buildingDamage = (damage.rentHouse.activeMaintenance ?? []).Concat(damage.statueSquare.activeMaintenance ?? []);
        Assert.Equal(damagedBuildings.Select(static building => building.playerBuildingId).Order(), buildingDamage.Select(static repair => repair.id).Order());
    }
}
