using Engine;
using Tests.Game.App;
using Vantor;
using Vantor.RuntimeData;

namespace Tests.Game.City;

/// <summary>The way from a ruin to a building that works, with a finger and a real server.</summary>
public sealed class RepairJourneyTests() : GameTest(isServerSteppedToo: true)
{
    static CityReferencesData City => Containers.Get<RuntimeCityReferencesScriptable>().Data;

    static PlayerData Player => Containers.Get<RuntimePlayerDataScriptable>().Data;

    static string Page => Containers.Get<RuntimePagesScriptable>().Data.currentPage;

    void Press(Component button) => World.Tap(new(button.Rect.World.Centre, 0));

    [Fact]
    public void A_ruin_is_repaired_at_its_price()
    {
        Start();
        RunUntilCity();
        RunUntil(static () => City.isCityLoaded && Page == CityPages.Main && CitySelectSystem.AcceptsTaps);
        var ruin = City.GetBuildingViewByType(BuildingType.PAWNSHOP)!;
        var (money, price) = (Player.playerWallet.sc, ruin.GetInitialCosts()[0].price);
        HelperCore.GoToTarget(ruin.Object);
        Step(120);
        World.Tap(World.Cameras.ToScreen(ruin.modelComponent!.mainCollider!.Bounds.Centre));
        RunUntil(static () => Page == CityPages.Repair);
        Step(60);

        Press(World.Scenes.Find<CityBuildingRepairView>()!.costButton);
        RunUntil(() => ruin.GetBuildingStatus() != BuildingStatus.BROKEN);
        RunUntil(static () => Page == CityPages.Main && CitySelectSystem.AcceptsTaps);
        Assert.Equal(money - price, Player.playerWallet.sc);
        Assert.Null(World.Scenes.Find<CameraManager>()!.activeSecondaryVirtualCamera);
    }
}
