namespace Tests.Server.City;

/// <summary>Tests how players who began earlier get the buildings and materials of a new version of the game.</summary>
public sealed class NewBuildingsTests : OperationsTest
{
    [Fact]
    public void Who_began_before_a_building_existed_gets_it_once_and_keeps_what_stands_on_its_lot()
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
    public void Who_has_no_room_for_it_finds_it_in_his_town_once_there_is_some()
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
    public void Who_began_before_a_material_existed_can_get_it()
    {
        Player.Wallet.materialsWallet.materialsData.RemoveAll(static material => material.currencyType == CurrencyType.CEMENT);
        new NewPlayerFactory(settings).CreatePlayerIfMissing(Player, Now);
        var initialAmount = Player.Wallet.GetAmountMaterial(CurrencyType.CEMENT);
        Player.GiveRewards([new RewardValueData { rewardType = EnumType.MATERIAL, rewardSubType = CurrencyType.CEMENT, value = 5 }], settings, Now);
        Assert.Equal(initialAmount + 5, Player.Wallet.GetAmountMaterial(CurrencyType.CEMENT));
    }

    BuildingSaveData FindByPath(string buildingConfigId) => Player.City.buildingsData.Single(building => building.buildingConfigId == buildingConfigId);
}
