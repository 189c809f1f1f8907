namespace Tests.Game.City;

/// <summary>Tests the menus that open at a building in the city, with simulated touches and a real server.</summary>
public sealed class BuildingMenuJourneyTests : CityGameTest
{
    [Fact]
    public void Repairing_a_broken_building_charges_its_price()
    {
        StartInCity();
        var brokenShop = City.GetBuildingViewByType(BuildingType.PAWNSHOP)!;
        var initialCoins = Player.playerWallet.Coins;
        var price = brokenShop.GetInitialCosts()[0].price;

        // the page about the repair must neither open over another page, nor close with a second tap
        AssertPageDoesNotReplaceAlbum(brokenShop);
        OpenRepairPageWithTwoTaps(brokenShop);

        // repairs the building
        Press(World.Scenes.Find<CityBuildingRepairView>()!.costButton);
        RunUntil(() => brokenShop.GetBuildingStatus() != BuildingStatus.BROKEN);
        RunUntil(static () => IsCityIdle);
        Assert.Equal(initialCoins - price, Player.playerWallet.Coins);

        // the camera must show the city again
        Assert.Null(World.Scenes.Find<CameraManager>()!.activeSecondaryVirtualCamera);
    }

    /// <summary>Taps a broken building, and opens the album before the building's page can open. That page must not replace the album.</summary>
    void AssertPageDoesNotReplaceAlbum(BuildingView brokenBuilding)
    {
        Tap(brokenBuilding);
        Press("album");
        WaitForPage(CollectionPageNames.CatalogPage);
        Assert.Equal(CollectionPageNames.CatalogPage, Pages.currentPage);
        GoBack();
    }

    /// <summary>Taps a broken building, and taps again just after the page about its repair has opened. The second tap must not close the page.</summary>
    void OpenRepairPageWithTwoTaps(BuildingView brokenBuilding)
    {
        Tap(brokenBuilding);
        RunUntil(static () => Pages.currentPage == CityPages.BuildingRepair);
        StepWorld(12);
        World.TapAt(World.Input.PointerPosition);
        WaitForPage(CityPages.BuildingRepair);
        Assert.Equal(CityPages.BuildingRepair, Pages.currentPage);
    }

    [Fact]
    public void Building_can_be_entered_through_its_about_page()
    {
        StartInCity();
        RepairOnlyInGame(BuildingType.DEPOSIT);

        // opens the storage's menu, from there the page about it, and from there its interior
        HelperCity.GoToBuilding(BuildingType.DEPOSIT);
        WaitForPage(CityPages.BuildingRadialMenu);
        Press(World.Scenes.Find<CityRadialSubMenuView>()!.Object.Find("about")!.Get<Button>()!);
        WaitForPage(CityPages.BuildingSubMenu);
        Press(World.Scenes.Find<CitySubMenuView>()!.enterButton.Get<Button>()!);
        WaitForPage("IN_DEPOSIT");

        // leaves the storage; the camera must show the city again
        World.Scenes.Find<StorageBuildingMenu>()!.Close();
        RunUntil(static () => IsCityIdle);
        Assert.Null(World.Scenes.Find<CameraManager>()!.activeSecondaryVirtualCamera);
    }

    [Fact]
    public void Tapping_another_building_while_a_menu_is_open_selects_that_building()
    {
        StartInCityWith(static state => state.playerStatus.level = 20);

        // opens the menu of the storage
        var storage = RepairOnlyInGame(BuildingType.DEPOSIT);
        Tap(storage);
        WaitForPage(CityPages.BuildingRadialMenu);
        RunSeconds(1.5f);

        // taps another building beside the open menu
        var (otherBuilding, position) = FindOtherBuildingBesideMenu(storage);
        World.TapAt(position);
        RunUntil(() => City.SelectedBuilding == otherBuilding);

        // the selection must stay
        RunSeconds(2);
        Assert.Equal(otherBuilding, City.SelectedBuilding);
        GoBackToCity();
        Assert.Null(City.SelectedBuilding);
    }

    /// <summary>Searches the screen for a building that a tap beside the open menu would hit. Returns the building and the position.</summary>
    (BuildingView Building, Vector2 Position) FindOtherBuildingBesideMenu(BuildingView selectedBuilding)
    {
        var citySelect = World.Scenes.Find<CitySelectSystem>()!;

        // tries points all over the screen, except for its upper quarter
        for (var column = 1; column <= 19; column++)
            for (var row = 1; row <= 15; row++)
            {
                var position = World.Ui.ScreenSizeInPixels * new Vector2(column / 20f, row / 20f);

                // beside the menu, this invisible button covers the city
                var isBesideMenu = World.Ui.Input.FindElementAt(position)?.Name == "close";
                var building = isBesideMenu ? citySelect.FindBuildingAt(position) : null;
                if (building is not null && building != selectedBuilding)
                    return (building, position);
            }

        throw new InvalidOperationException("no other building is visible beside the menu");
    }
}
