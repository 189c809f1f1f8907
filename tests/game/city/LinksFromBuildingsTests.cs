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
        var laundryPage = BuildingPageRegistry.GetPageName(BuildingType.CLEANING);
        EnterBuilding(BuildingType.CLEANING, laundryPage);
        GoAndWaitForPage(static () => HelperCity.GoToEmptyOrRandomParkingSpot(FrameType.NONE), CityPages.ParkingSpot);

        // from the collections to the map
        EnterBuilding(BuildingType.COLLECTION, CollectionPageNames.MainPage);
        GoAndWaitForPage(static () => HelperCore.GoToMap(), MapPageNames.Map);

        // from the gallery's second page, on which the player chooses skins, to the laundry
        EnterBuilding(BuildingType.GALLERY, GalleryPageNames.OwnGallery);
        Send(new TriggerChangePage(GalleryPageNames.RoomSkins));
        RunSeconds(1);
        EnterBuilding(BuildingType.CLEANING, laundryPage);

        // from the laundry to the map, and from there to the city
        GoAndWaitForPage(static () => HelperCore.GoToMap(), MapPageNames.Map);
        GoAndWaitForPage(GoToCity, CityPages.Main);

        // no action follows when the city is visible
        static void GoToCity() => HelperCity.RunWithCityVisible(action: static () => { });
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
