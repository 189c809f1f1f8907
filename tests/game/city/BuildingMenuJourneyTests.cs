namespace Tests.Game.City;

/// <summary>The menus of buildings, with a finger and a real server.</summary>
public sealed class BuildingMenuJourneyTests : CityGameTest
{
    [Fact]
    public void A_ruin_is_repaired_at_its_price()
    {
        Begin();
        var ruin = City.GetBuildingViewByType(BuildingType.PAWNSHOP)!;
        var (money, price) = (Player.playerWallet.sc, ruin.GetInitialCosts()[0].price);
        Tap(ruin);
        WaitFor(CityPages.Repair);

        Press(World.Scenes.Find<CityBuildingRepairView>()!.costButton);
        RunUntil(() => ruin.GetBuildingStatus() != BuildingStatus.BROKEN);
        RunUntil(static () => IsCityFree);
        Assert.Equal(money - price, Player.playerWallet.sc);
        Assert.Null(World.Scenes.Find<CameraManager>()!.activeSecondaryVirtualCamera);
    }

    [Fact]
    public void A_building_is_entered_after_a_close_look()
    {
        Begin();
        City.GetBuildingViewByType(BuildingType.DEPOSIT)!.SetBuildingStatus(BuildingStatus.NORMAL);
        HelperCity.GoToBuilding(BuildingType.DEPOSIT);
        WaitFor(CityPages.RadialMenu);
        Press(World.Scenes.Find<CityRadialSubMenuView>()!.Object.Find("about")!.Get<Button>()!);
        WaitFor(CityPages.SubMenu);
        Press(World.Scenes.Find<CitySubMenuView>()!.enterButton.Get<Button>()!);
        WaitFor("IN_DEPOSIT");
        World.Scenes.Find<StorageBuildingMenu>()!.Close();
        RunUntil(static () => IsCityFree);
        Assert.Null(World.Scenes.Find<CameraManager>()!.activeSecondaryVirtualCamera);
    }
}
