namespace Tests.Server.City;

/// <summary>Tests how players who began earlier get the buildings and materials of a new version of the game.</summary>
public sealed class NewBuildingsTests : OperationsTest
{
    [Fact]
    public void Buildings_added_by_an_update_appear_once_in_existing_cities()
    {
        // removes two buildings, as if they were new in this version, and builds a house on the lot of one of them
        var (dumpster, market) = (FindByPath("dumpster_path"), FindByPath("fleamarket_path"));
        Player.City.buildingsData.RemoveAll(building => building == dumpster || building == market);
        Player.City.buildingsData.Add(new() { playerBuildingId = "his house", buildingConfigId = "rent_house_cottage_path", lotConfigId = market.lotConfigId });
        Player.City.statuesData.RemoveAll(static monument => monument.statueConfigId == "little_realm");
        var others = Player.City.buildingsData.Select(static building => (building.playerBuildingId, building.lotConfigId)).ToArray();

        var players = new NewPlayerFactory(settings);
        players.CreatePlayerIfMissing(Player, Now);
        players.CreatePlayerIfMissing(Player, Now);
        Assert.Equal(dumpster.lotConfigId, FindByPath("dumpster_path").lotConfigId);
        Assert.Equal(BuildingStatus.BROKEN, FindByPath("fleamarket_path").cityBuildingStatus);
        var all = Player.City.buildingsData.Select(static building => (building.playerBuildingId, building.lotConfigId)).ToArray();
        Assert.Single(Player.City.statuesData, static monument => monument.statueConfigId == "little_realm");
        Assert.Empty(others.Except(all));
        Assert.Equal(others.Length + 2, all.Length);
        Assert.Distinct(all.Select(static building => building.playerBuildingId));
        Assert.Distinct(all.Select(static building => building.lotConfigId));
    }

    [Fact]
    public void New_building_waits_until_a_full_city_has_a_free_lot()
    {
        Player.City.buildingsData.Remove(FindByPath("dumpster_path"));
        while (Player.City.GetFreeLotView() is { } lot)
            Player.City.buildingsData
                .Add(new() { playerBuildingId = lot, buildingConfigId = "decoration_flowers_path", buildingType = BuildingType.DECORATION, lotConfigId = lot });
        new NewPlayerFactory(settings).CreatePlayerIfMissing(Player, Now);
        Assert.DoesNotContain(Player.City.buildingsData, static building => building.buildingConfigId == "dumpster_path");

        var flowers = Player.City.buildingsData.Last();
        Player.City.buildingsData.Remove(flowers);
        new NewPlayerFactory(settings).CreatePlayerIfMissing(Player, Now);
        Assert.Equal(flowers.lotConfigId, FindByPath("dumpster_path").lotConfigId);
        Assert.Empty(Player.City.archivedBuildingsData);
    }

    [Fact]
    public void Existing_player_can_receive_a_material_added_by_an_update()
    {
        Player.Wallet.materialsWallet.materialsData.RemoveAll(static material => material.currencyType == CurrencyType.CEMENT);
        new NewPlayerFactory(settings).CreatePlayerIfMissing(Player, Now);
        var initialAmount = Player.Wallet.GetAmountMaterial(CurrencyType.CEMENT);
        Player.GiveRewards([new RewardValueData { rewardType = EnumType.MATERIAL, rewardSubType = CurrencyType.CEMENT, value = 5 }], settings, Now);
        Assert.Equal(initialAmount + 5, Player.Wallet.GetAmountMaterial(CurrencyType.CEMENT));
    }

    BuildingSaveData FindByPath(string buildingConfigId) => Player.City.buildingsData.Single(building => building.buildingConfigId == buildingConfigId);
}
