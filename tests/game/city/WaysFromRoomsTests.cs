namespace Tests.Game.City;

/// <summary>A player who stands in a room while he is sent somewhere else.</summary>
public sealed class WaysFromRoomsTests() : CityGameTest(SampleProgress.Full)
{
    [Fact]
    public void From_every_room_he_arrives_wherever_he_is_sent()
    {
        Start();
        Arrive();
        CelebrateNoNetworth();
        Enter(BuildingType.CLEANING, Interiors.NameOf(BuildingType.CLEANING));
        Go(static () => HelperCity.GoToEmptyOrRandomParkingSpot(FrameType.NONE), CityPages.ParkingSpot);
        Enter(BuildingType.COLLECTION, CollectionPages.Building);
        Go(static () => HelperCore.GoToGameplayPin(null, null), MapPages.Map);
        // none of its rooms is the building's first page
        Enter(BuildingType.GALLERY, GalleryPages.Visualization);
        Send(new TriggerChangePage(GalleryPages.Skins));
        Rest(60);
        Go(static () => HelperCity.GoToBuilding(BuildingType.CLEANING, enterBuildingDirectly: true), Interiors.NameOf(BuildingType.CLEANING));
        // what is asked in town leaves no map behind
        Go(static () => HelperCore.GoToGameplayPin(null, null), MapPages.Map);
        Go(static () => HelperCity.InTown(static () => { }), CityPages.Main);
    }

    void Enter(BuildingType room, string page) => Go(() => HelperCity.GoToBuilding(room, enterBuildingDirectly: true), page);

    void Go(Action way, string page)
    {
        way();
        RunUntil(() => Pages.currentPage == page);
        Rest(180);
        Assert.Equal(page, Pages.currentPage);
    }
}
