namespace Vantor;

/// <summary>The city's parking spots, with a player who has come some way.</summary>
public sealed class SampleListsFeature : IFeature
{
    static CityReferencesData City => Containers.Get<RuntimeCityReferencesScriptable>().Data;

    public void AddTo(World world)
    {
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
