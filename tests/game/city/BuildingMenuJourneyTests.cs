namespace Tests.Game.City;

/// <summary>Tests the menus that open at a building in the city, with simulated touches and a real server.</summary>
public sealed class BuildingMenuJourneyTests : CityGameTest
{
    [Fact]
    public void Repairing_a_broken_building_charges_its_price()
    {
        StartInCity();
        var brokenShop = City.GetBuildingViewByType(BuildingType.PAWNSHOP)!;
        var money = Player.playerWallet.Coins;
        var price = brokenShop.GetInitialCosts()[0].price;

        // taps a ruin, and opens the album before the camera has arrived there; the album must stay open
        Tap(brokenShop);
        Press(World.Scenes.FindObject("album")!.Get<Button>()!);
        WaitForPage(CollectionPageNames.CatalogPage);
        Assert.Equal(CollectionPageNames.CatalogPage, Pages.currentPage);
        GoBack();

        // taps the ruin again just after its menu has opened; the menu must stay open
        Tap(brokenShop);
        RunUntil(static () => Pages.currentPage == CityPages.BuildingRepair);
        StepWorld(12);
        World.Tap(new(World.Input.PointerPosition, 0));
        WaitForPage(CityPages.BuildingRepair);
        Assert.Equal(CityPages.BuildingRepair, Pages.currentPage);

        Press(World.Scenes.Find<CityBuildingRepairView>()!.costButton);
        RunUntil(() => brokenShop.GetBuildingStatus() != BuildingStatus.BROKEN);
        RunUntil(static () => IsCityIdle);
        Assert.Equal(money - price, Player.playerWallet.Coins);
        Assert.Null(World.Scenes.Find<CameraManager>()!.activeSecondaryVirtualCamera);
    }

    [Fact]
    public void Building_can_be_entered_through_its_about_page()
    {
        StartInCity();
        City.GetBuildingViewByType(BuildingType.DEPOSIT)!.SetBuildingStatus(BuildingStatus.NORMAL);
        HelperCity.GoToBuilding(BuildingType.DEPOSIT);
        WaitForPage(CityPages.BuildingRadialMenu);
        Press(World.Scenes.Find<CityRadialSubMenuView>()!.Object.Find("about")!.Get<Button>()!);
        WaitForPage(CityPages.BuildingSubMenu);
        Press(World.Scenes.Find<CitySubMenuView>()!.enterButton.Get<Button>()!);
        WaitForPage("IN_DEPOSIT");
        World.Scenes.Find<StorageBuildingMenu>()!.Close();
        RunUntil(static () => IsCityIdle);
        Assert.Null(World.Scenes.Find<CameraManager>()!.activeSecondaryVirtualCamera);
    }

    [Fact]
    public void Tapping_another_building_while_a_menu_is_open_selects_that_building()
    {
        StartInCityWith(static state => state.playerStatus.level = 20);
        var storage = City.GetBuildingViewByType(BuildingType.DEPOSIT)!;
        storage.SetBuildingStatus(BuildingStatus.NORMAL);
        Tap(storage);
        WaitForPage(CityPages.BuildingRadialMenu);
        RunSeconds(1.5f);
        var city = World.Scenes.Find<CitySelectSystem>()!;
        var (position, next) = (from x in Enumerable.Range(1, 19)
                                from y in Enumerable.Range(1, 15)
                                let pixel = World.Ui.ScreenSizeInPixels * new Vector2(x / 20f, y / 20f)
                                where World.Ui.Input.FindElementAt(pixel)?.Name == "close"
                                let building = city.FindBuildingAt(pixel)
                                where building is not null && building != storage
                                select (pixel, building)).First();
        World.Tap(new Vector3(position, 0));
        RunUntil(() => City.SelectedBuilding == next);
        RunSeconds(2);
        Assert.Equal(next, City.SelectedBuilding);
        GoBack();
        RunUntil(static () => IsCityIdle);
        Assert.Null(City.SelectedBuilding);
    }
}
