namespace Tests.Server.City;

/// <summary>Tests how players who began earlier get the buildings and materials of a new version of the game.</summary>
public sealed class NewBuildingsTests : OperationsTest
{
    /// <summary>Adds what the player's city is still missing. The server does this with each request.</summary>
    void UpdatePlayer() => new NewPlayerFactory(settings).CreatePlayerIfMissing(Player, Now);

    BuildingSaveData FindOnlyBuilding(string buildingConfigId) =>
        Player.City.buildingsData.Single(building => building.buildingConfigId == buildingConfigId);

    [Fact]
    public void Buildings_added_by_an_update_appear_once_in_existing_cities()
    {
        // removes two buildings and a monument, as if they were new in this version
        var dumpster = FindOnlyBuilding("dumpster_path");
        var fleaMarket = FindOnlyBuilding("fleamarket_path");
        Player.City.buildingsData.Remove(dumpster);
        Player.City.buildingsData.Remove(fleaMarket);
        Player.City.statuesData.RemoveAll(static monument => monument.statueConfigId == "little_realm");

        // the player has built a house on the lot of the flea market, so that it needs another one
        Player.City.buildingsData.Add(
            new() { playerBuildingId = "house", buildingConfigId = "rent_house_cottage_path", lotConfigId = fleaMarket.lotConfigId });
        var oldBuildings = GetBuildingsWithLots();

        // the second update must not add them again
        UpdatePlayer();
        UpdatePlayer();
        Assert.Equal(dumpster.lotConfigId, FindOnlyBuilding("dumpster_path").lotConfigId);
        Assert.Equal(BuildingStatus.BROKEN, FindOnlyBuilding("fleamarket_path").cityBuildingStatus);
        Assert.Single(Player.City.statuesData, static monument => monument.statueConfigId == "little_realm");

        // the old buildings stay where they are, and only two buildings are new
        var allBuildings = GetBuildingsWithLots();
        Assert.Empty(oldBuildings.Except(allBuildings));
        Assert.Equal(oldBuildings.Length + 2, allBuildings.Length);

        // no two buildings have the same id or the same lot
        Assert.Distinct(allBuildings.Select(static building => building.Id));
        Assert.Distinct(allBuildings.Select(static building => building.LotId));

        (string Id, string? LotId)[] GetBuildingsWithLots() =>
            [.. Player.City.buildingsData.Select(static building => (building.playerBuildingId, building.lotConfigId))];
    }

    [Fact]
    public void New_building_waits_until_a_full_city_has_a_free_lot()
    {
        // removes the dumpster, as if it were new in this version, and fills the city with flower beds
        Player.City.buildingsData.Remove(FindOnlyBuilding("dumpster_path"));
        while (Player.City.GetFreeLotView() is { } freeLotId)
            Player.City.buildingsData.Add(new()
            {
                playerBuildingId = freeLotId,
                buildingConfigId = "decoration_flowers_path",
                buildingType = BuildingType.DECORATION,
                lotConfigId = freeLotId,
            });

        // without a free lot, the dumpster can't be added
        UpdatePlayer();
        Assert.DoesNotContain(Player.City.buildingsData, static building => building.buildingConfigId == "dumpster_path");

        // as soon as a flower bed leaves its lot, the dumpster appears there, and not in the archive
        var removedFlowers = Player.City.buildingsData.Last();
        Player.City.buildingsData.Remove(removedFlowers);
        UpdatePlayer();
        Assert.Equal(removedFlowers.lotConfigId, FindOnlyBuilding("dumpster_path").lotConfigId);
        Assert.Empty(Player.City.archivedBuildingsData);
    }

    [Fact]
    public void Existing_player_can_receive_a_material_added_by_an_update()
    {
        const int rewardedCement = 5;

        // removes the cement, as if it were new in this version, and lets the server add it again
        Player.Wallet.materialsWallet.materialsData.RemoveAll(static material => material.currencyType == CurrencyType.CEMENT);
        UpdatePlayer();

        var cementBefore = Player.Wallet.GetAmountMaterial(CurrencyType.CEMENT);
        var reward = new RewardValueData { rewardType = EnumType.MATERIAL, rewardSubType = CurrencyType.CEMENT, value = rewardedCement };
        Player.GiveRewards([reward], settings, Now);
        Assert.Equal(cementBefore + rewardedCement, Player.Wallet.GetAmountMaterial(CurrencyType.CEMENT));
    }
}
