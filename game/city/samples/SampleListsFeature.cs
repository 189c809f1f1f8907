namespace Vantor;

/// <summary>The city's lists and parking spots, with a player who has come some way.</summary>
public sealed class SampleListsFeature : IFeature
{
    const int Buildings = 60;

    static CityReferencesData City => Containers.Get<RuntimeCityReferencesScriptable>().Data;

    public void AddTo(World world)
    {
        SamplePage.Register(world, CityPages.Incomes, Earn, static () => CityPages.Open(CityPages.Incomes));
        SamplePage.Register(world, CityPages.Upgrades, Rise, static () => CityPages.Open(CityPages.Upgrades));
        SamplePage.Register(world, "statue cards", static _ => { }, ShowStatues);
        Parking("parking spot for sale", static _ => { });
        Parking("free parking spot", static player =>
        {
            Own(player, null);
            foreach (var kind in (string[])["red_roadster", "camper_van", "town_scooter"])
                player.playerInventory.itemsData.Add(Vehicle(kind));
        });
        Parking("free parking spot without vehicles", static player => Own(player, null));
        Parking(CityPages.ParkingSpot, static player => Own(player, Vehicle("camper_van")));

        void Parking(string name, Action<PlayerData> prepare) => SamplePage.Register(world, name, player =>
        {
            player.playerStatus.level = 9;
            prepare(player);
        }, static () =>
        {
            World.Current.Scenes.Find<CityParkingSpotsSystem>()!.LoadParkingSpots();
            City.GetParkingSpotView("2_parking_spot")!.OnTapParkingSpot();
        });
    }

    static void Earn(PlayerData player)
    {
        SampleCity.Grow(player.playerCity, Buildings);
        var now = GameTimeController.GetServerCurrentTime();
        for (var index = 0; index < player.playerCity.buildingsData.Count; index++)
            player.playerCity.buildingsData[index].collectDataStartTime = now.AddMinutes(-index * 3 % 130);
        var square = player.playerCity.buildingsData.Find(static building => building.buildingType == BuildingType.STATUE_SQUARE)!;
        square.endDateTime = now.AddMinutes(-1);
        player.playerCity.statueSquareData.Add(new() { placementBuildingId = square.playerBuildingId, statueConfigId = "garage_band", level = 2 });
        SampleCity.Link(player.playerCity);
    }

    static void Rise(PlayerData player)
    {
        SampleCity.Grow(player.playerCity, Buildings);
        player.playerStatus.level = 9;
        player.playerWallet.sc = 3000;
        player.playerWallet.materialsWallet.materialsData.ForEach(static material => material.value = 6);
        var now = GameTimeController.GetServerCurrentTime();
        var buildings = player.playerCity.GetUpgradeMenuBuildings();
        for (var index = 0; index < buildings.Count; index++)
        {
            buildings[index].minorLevel = index < 6 ? buildings[index].GetBuildingData()!.GetLastMinorLevel() : index % 4;
            buildings[index].endDateTime = index < 2 ? now.AddMinutes(index * 20 - 1) : null;
        }
    }

    /// <summary>No page offers them yet.</summary>
    static void ShowStatues()
    {
        var row = Canvas.Create("statue cards", 200).Object.Row(null, Theme.Room, name: "cards").Pinned(new(0.5f), new(5 * (BuildingCards.Size.X + Theme.Room), BuildingCards.Size.Y));
        foreach (var statue in Containers.Get<DatabaseStatueBuildingsScriptable>().GetSquareStatues().Take(5))
            BuildingCards.Statue.Take(row).Fill(statue.Data.id);
    }

    static RuntimeItemData Vehicle(string kind) =>
        new() { itemConfigId = kind, playerItemId = kind, itemConfig = Containers.Get<DatabaseItemsScriptable>().GetItemById(kind), networth = 40, price = 900 };

    static void Own(PlayerData player, RuntimeItemData? vehicle) => player.playerCity.parkingSpotsSaveData.Add(new() { id = "2_parking_spot", vehicle = vehicle });
}
