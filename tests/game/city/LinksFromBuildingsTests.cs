namespace Tests.Game.City;

/// <summary>Tests links that lead from inside a building to another place.</summary>
public sealed class LinksFromBuildingsTests() : CityGameTest(SamplePlayerProgress.Full)
{
    [Fact]
    public void Links_inside_a_building_open_the_linked_page()
    {
        StartGame();
        WaitForCityAndClosePopups();
        DisableNetworthPopups();

        // from the laundry to a parking spot
        EnterBuilding(BuildingType.CLEANING, BuildingPageRegistry.GetPageName(BuildingType.CLEANING));
        GoAndWaitForPage(static () => HelperCity.GoToEmptyOrRandomParkingSpot(FrameType.NONE), CityPages.ParkingSpot);

        // from the collections to the map
        EnterBuilding(BuildingType.COLLECTION, CollectionPageNames.MainPage);
        GoAndWaitForPage(static () => HelperCore.GoToMap(), MapPageNames.Map);

        // from the gallery to the laundry; opens the gallery's page for skins first, because links must also work from the second page of a building
        EnterBuilding(BuildingType.GALLERY, GalleryPageNames.OwnGallery);
        Send(new TriggerChangePage(GalleryPageNames.RoomSkins));
        RunSeconds(1);
        GoAndWaitForPage(static () => HelperCity.GoToBuilding(BuildingType.CLEANING, enterBuildingDirectly: true),
            BuildingPageRegistry.GetPageName(BuildingType.CLEANING));

        // opens the map, and returns to the city from there
        GoAndWaitForPage(static () => HelperCore.GoToMap(), MapPageNames.Map);
        GoAndWaitForPage(static () => HelperCity.RunWithCityVisible(static () => { }), CityPages.Main);
    }

    void EnterBuilding(BuildingType building, string page) => GoAndWaitForPage(() => HelperCity.GoToBuilding(building, enterBuildingDirectly: true), page);

    void GoAndWaitForPage(Action navigate, string page)
    {
        navigate();
        RunUntil(() => Pages.currentPage == page);

        // no other page may follow
        RunSeconds(3);
        Assert.Equal(page, Pages.currentPage);
    }
}
