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

        // from the laundry to a parking spot for any type of vehicle
        EnterBuilding(BuildingType.CLEANING, BuildingPageRegistry.GetPageName(BuildingType.CLEANING));
        GoAndWaitForPage(static () => HelperCity.GoToEmptyOrRandomParkingSpot(FrameType.NONE), CityPages.ParkingSpot);

        // from the collections to the map
        EnterBuilding(BuildingType.COLLECTION, CollectionPageNames.MainPage);
        GoAndWaitForPage(static () => HelperCore.GoToMap(), MapPageNames.Map);

        // from the gallery's second page, on which the player chooses skins, to the laundry
        EnterBuilding(BuildingType.GALLERY, GalleryPageNames.OwnGallery);
        Send(new TriggerChangePage(GalleryPageNames.RoomSkins));
        RunSeconds(1);
        EnterBuilding(BuildingType.CLEANING, BuildingPageRegistry.GetPageName(BuildingType.CLEANING));

        // from the laundry to the map, and from there to the city, without an action that follows
        GoAndWaitForPage(static () => HelperCore.GoToMap(), MapPageNames.Map);
        GoAndWaitForPage(static () => HelperCity.RunWithCityVisible(action: static () => { }), CityPages.Main);
    }

    void EnterBuilding(BuildingType building, string page) => GoAndWaitForPage(() => HelperCity.GoToBuilding(building, enterBuildingDirectly: true), page);

    /// <summary>Follows a link, and checks that it opens this page.</summary>
    void GoAndWaitForPage(Action followLink, string page)
    {
        followLink();
        RunUntil(() => Pages.currentPage == page);

        // no other page may open after it
        RunSeconds(3);
        Assert.Equal(page, Pages.currentPage);
    }
}
