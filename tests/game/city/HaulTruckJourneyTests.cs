namespace Tests.Game.City;

/// <summary>Tests the truck that drives through the city and brings home the items of an auction.</summary>
public sealed class HaulTruckJourneyTests : CityGameTest
{
    [Fact]
    public void Tap_stops_the_camera_from_following_the_haul_truck()
    {
        StartInCity();
        var truck = World.Scenes.Find<AnimatedTruckView>()!;
        Send(new TriggerLoadObjCity(HelperCity.GetPlayerCarAnimationPosition(PlayerCarPosition.AFTER_AUCTION)));
        RunUntil(() => World.Scenes.Find<CameraManager>()!.activeSecondaryVirtualCamera == truck.virtualCamera);
        RunSeconds(1);
        World.Tap(new Vector3(World.Ui.ScreenSizeInPixels * new Vector2(0.5f, 0.3f), 0));
        RunUntil(static () => World.Current.Scenes.Find<CameraManager>()!.activeSecondaryVirtualCamera is null);
        RunSeconds(1.5f);
        var position = truck.carParent.Position;
        RunSteps(20);
        Assert.NotEqual(position, truck.carParent.Position);
        foreach (var type in (BuildingType[])[BuildingType.DEPOSIT, BuildingType.PAWNSHOP])
        {
            var screenPosition = World.Cameras.WorldToScreen(City.GetBuildingViewByType(type)!.Object.Position);
            Assert.True(screenPosition is { Z: > 0, X: > 0, Y: > 0 }
                && screenPosition.X < World.Ui.ScreenSizeInPixels.X && screenPosition.Y < World.Ui.ScreenSizeInPixels.Y,
                $"{type} is outside the screen, at {screenPosition}");
        }
    }

    [Fact]
    public void Camera_ignores_the_haul_truck_after_the_player_moves_the_view()
    {
        StartInCity();
        var truck = World.Scenes.Find<AnimatedTruckView>()!;
        var hasUnloaded = false;
        truck.OnDoGoToStorageCompleteEvent = () => hasUnloaded = true;
        Send(new TriggerLoadObjCity(HelperCity.GetPlayerCarAnimationPosition(PlayerCarPosition.AFTER_AUCTION)));
        RunSteps(20);
        Drag(World.Ui.ScreenSizeInPixels * new Vector2(0.5f, 0.3f), new(60, 0));
        RunUntil(() =>
        {
            Assert.Null(World.Scenes.Find<CameraManager>()!.activeSecondaryVirtualCamera);
            return hasUnloaded;
        });
    }

    [Fact]
    public void City_traffic_does_not_drive_through_the_haul_truck()
    {
        StartInCity();
        var truck = World.Scenes.Find<AnimatedTruckView>()!;
        ModelView[] cars = [.. World.Scenes.FindAll<ModelView>().Where(static view => view.ModelName is "car" or "van" or "bus" or "truck"
            && view.Object.Parent!.Name is "traffic" or "visitors")];
        Assert.NotEmpty(cars);

        // repeats the drive several times, because the other cars are at different positions each time
        for (var drive = 0; drive < 6; drive++)
        {
            var isGone = false;
            truck.OnDoGoBackFromStorageCompleteEvent = () => isGone = true;
            Send(new TriggerLoadObjCity(HelperCity.GetPlayerCarAnimationPosition(PlayerCarPosition.AFTER_AUCTION)));
            RunUntil(() =>
            {
                if (truck.carParent.IsActiveSelf)
                    Assert.DoesNotContain(cars, car => Touches(truck.carParent, car.Object));
                return isGone;
            });
            RunSteps(240 + drive * 97);
        }

        static bool Touches(SceneObject truck, SceneObject car)
        {
            var offset = Vector3.Transform(car.Position - truck.Position, Quaternion.Inverse(truck.Rotation));
            return MathF.Abs(offset.X) < 1.6f && MathF.Abs(offset.Z) < 3.4f;
        }
    }

    /// <summary>Enters the pawnshop, stays there for a number of steps, and returns to the city.</summary>
    void VisitPawnshop(int steps)
    {
        HelperCity.GoToBuilding(BuildingType.PAWNSHOP, enterBuildingDirectly: true);
        RunUntil(static () => World.Current.Scenes.Find<BaseUpgradeBuildingMenu>() is { fromOutCity: true });
        RunSteps(steps);
        GoBack();
        RunUntil(static () => IsCityIdle);
    }

    [Fact]
    public void Haul_truck_can_arrive_again_after_its_drive_was_interrupted()
    {
        StartInCityWith(OpenPawnshop);
        DisableNetworthPopups();
        var truck = World.Scenes.Find<AnimatedTruckView>()!;
        var hasUnloaded = false;
        Send(new TriggerLoadObjCity(HelperCity.GetPlayerCarAnimationPosition(PlayerCarPosition.AFTER_AUCTION)));
        RunSeconds(4);
        VisitPawnshop(300);
        truck.OnDoGoToStorageCompleteEvent = () => hasUnloaded = true;
        Send(new TriggerLoadObjCity(HelperCity.GetPlayerCarAnimationPosition(PlayerCarPosition.AFTER_AUCTION)));
        RunUntil(() => hasUnloaded);
    }

    [Fact]
    public void Mail_van_is_gone_after_the_player_returns_from_a_building()
    {
        StartInCityWith(OpenPawnshop);
        DisableNetworthPopups();
        Send(new TriggerLoadObjCity(CityPropBuilder.MailVanObjectId));
        RunUntil(static () => World.Current.Scenes.FindObject(CityPropBuilder.MailVanObjectId) is not null);
        RunSeconds(2);
        VisitPawnshop(600);
        RunSeconds(10);
        Assert.Null(World.Scenes.FindObject(CityPropBuilder.MailVanObjectId));
    }

    [Fact]
    public void Building_can_be_entered_while_its_income_is_still_being_collected()
    {
        StartInCityWith(OpenPawnshop);
        DisableNetworthPopups();
        var shop = City.GetBuildingViewByType(BuildingType.PAWNSHOP)!;
        Proxy.NextFaults.Enqueue(FaultyProxy.Fault.NoResponse);
        Tap(shop);
        Assert.True(shop.doingPreCollect);
        HelperCity.GoToBuilding(BuildingType.PAWNSHOP, enterBuildingDirectly: true);
        RunUntil(() => Pages.currentPage == shop.GetBuildingPage());
        RunSeconds(5);
        GoBack();
        RunUntil(static () => IsCityIdle);
    }

    /// <summary>Makes the pawnshop available, with income that can be collected.</summary>
    static void OpenPawnshop(PlayerData state)
    {
        var shop = state.playerCity.buildingsData.Find(static building => building.buildingConfigId == "pawnshop_path")!;
        (shop.cityBuildingStatus, shop.level, shop.collectDataStartTime) = (BuildingStatus.NORMAL, 6, GameTimeController.GetServerCurrentTime().AddHours(-3));
    }
}
