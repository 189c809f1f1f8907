using Engine;
using Tests.Game.App;
using Vantor;
using Vantor.Helper;
using Vantor.RuntimeData;
using Vantor.UI;

namespace Tests.Game.City;

/// <summary>The menus of buildings, with a finger and a real server.</summary>
public sealed class BuildingMenuJourneyTests() : GameTest(isServerSteppedToo: true)
{
    static CityReferencesData City => Containers.Get<RuntimeCityReferencesScriptable>().Data;

    static PlayerData Player => Containers.Get<RuntimePlayerDataScriptable>().Data;

    static string Page => Containers.Get<RuntimePagesScriptable>().Data.currentPage;

    void Press(Component button) => World.Tap(new(button.Rect.World.Centre, 0));

    static bool IsCityFree => Page == CityPages.Main && CitySelectSystem.AcceptsTaps;

    void Begin()
    {
        Start();
        RunUntilCity();
        RunUntil(static () => City.isCityLoaded && IsCityFree);
    }

    [Fact]
    public void A_ruin_is_repaired_at_its_price()
    {
        Begin();
        var ruin = City.GetBuildingViewByType(BuildingType.PAWNSHOP)!;
        var (money, price) = (Player.playerWallet.sc, ruin.GetInitialCosts()[0].price);
        HelperCore.GoToTarget(ruin.Object);
        Step(120);
        World.Tap(World.Cameras.ToScreen(ruin.modelComponent!.mainCollider!.Bounds.Centre));
        RunUntil(static () => Page == CityPages.Repair);
        Step(60);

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
        RunUntil(static () => Page == CityPages.RadialMenu);
        Step(60);
        Press(World.Scenes.Find<CityRadialSubMenuView>()!.Object.Find("about")!.Get<Button>()!);
        RunUntil(static () => Page == CityPages.SubMenu);
        Step(60);
        Press(World.Scenes.Find<CitySubMenuView>()!.enterButton.Get<Button>()!);
        RunUntil(static () => Page == "IN_DEPOSIT");
        Step(90);
        World.Scenes.Find<StorageBuildingMenu>()!.Close();
        RunUntil(static () => IsCityFree);
        Assert.Null(World.Scenes.Find<CameraManager>()!.activeSecondaryVirtualCamera);
    }
}
