namespace Tests.Game.City;

/// <summary>Tests links to other places that are used while the player is inside a building.</summary>
public sealed class WaysFromRoomsTests() : CityGameTest(SampleProgress.Full)
{
    [Fact]
    public void From_every_room_he_arrives_wherever_he_is_sent()
    {
        Start();
        WaitForCityAndClosePopups();
        DisableNetworthPopups();
        Enter(BuildingType.CLEANING, BuildingInteriors.GetPageName(BuildingType.CLEANING));
        Go(static () => HelperCity.GoToEmptyOrRandomParkingSpot(FrameType.NONE), CityPages.ParkingSpot);
        Enter(BuildingType.COLLECTION, CollectionPages.Building);
        Go(static () => HelperCore.GoToGameplayPin(null, null), MapPages.Map);
        // opens pages that aren't the first page of their building
        Enter(BuildingType.GALLERY, GalleryPages.Visualization);
        Send(new TriggerChangePage(GalleryPages.Skins));
        RunSteps(60);
        Go(static () => HelperCity.GoToBuilding(BuildingType.CLEANING, enterBuildingDirectly: true), BuildingInteriors.GetPageName(BuildingType.CLEANING));
        // going to the city closes the map
        Go(static () => HelperCore.GoToGameplayPin(null, null), MapPages.Map);
        Go(static () => HelperCity.RunInCityView(static () => { }), CityPages.Main);
    }

    void Enter(BuildingType room, string page) => Go(() => HelperCity.GoToBuilding(room, enterBuildingDirectly: true), page);

    void Go(Action way, string page)
    {
        way();
        RunUntil(() => Pages.currentPage == page);
        RunSteps(180);
        Assert.Equal(page, Pages.currentPage);
    }
}
