namespace Tests.Game.City;

/// <summary>Tests links that lead from inside a building to another place.</summary>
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
        // opens the gallery's page for skins first, because links must also work from the second page of a building
        Enter(BuildingType.GALLERY, GalleryPages.Visualization);
        Send(new TriggerChangePage(GalleryPages.Skins));
        RunSteps(60);
        Go(static () => HelperCity.GoToBuilding(BuildingType.CLEANING, enterBuildingDirectly: true), BuildingInteriors.GetPageName(BuildingType.CLEANING));
        // opens the map, and returns to the city from there
        Go(static () => HelperCore.GoToGameplayPin(null, null), MapPages.Map);
        Go(static () => HelperCity.RunInCityView(static () => { }), CityPages.Main);
    }

    void Enter(BuildingType building, string page) => Go(() => HelperCity.GoToBuilding(building, enterBuildingDirectly: true), page);

    void Go(Action navigate, string page)
    {
        navigate();
        RunUntil(() => Pages.currentPage == page);
        RunSteps(180);
        Assert.Equal(page, Pages.currentPage);
    }
}
