namespace Tests.Game.City;

/// <summary>Tests the truck that drives through the city and brings home the items of an auction.</summary>
public sealed class HaulTruckJourneyTests : CityGameTest
{
    [Fact]
    public void A_tap_frees_the_camera_and_the_car_drives_on_alone()
    {
        StartInCity();
        var truck = World.Scenes.Find<AnimatedTruckView>()!;
        Send(new TriggerLoadObjCity(HelperCity.GetPlayerCarAnimationPosition(PlayerCarPosition.AFTER_AUCTION)));
        RunUntil(() => World.Scenes.Find<CameraManager>()!.activeSecondaryVirtualCamera == truck.virtualCamera);
        RunSteps(60);
        World.Tap(new Vector3(World.Ui.ScreenSizeInPixels * new Vector2(0.5f, 0.3f), 0));
        RunUntil(static () => World.Current.Scenes.Find<CameraManager>()!.activeSecondaryVirtualCamera is null);
        RunSteps(90);
        var position = truck.carParent.Position;
        RunSteps(20);
        Assert.NotEqual(position, truck.carParent.Position);
        foreach (var type in (BuildingType[])[BuildingType.DEPOSIT, BuildingType.PAWNSHOP])
        {
            var screenPosition = World.Cameras.WorldToScreen(City.GetBuildingViewByType(type)!.Object.Position);
            Assert.True(screenPosition is { Z: > 0, X: > 0, Y: > 0 }
                && screenPosition.X < World.Ui.ScreenSizeInPixels.X && screenPosition.Y < World.Ui.ScreenSizeInPixels.Y,
                $"{type} is at {screenPosition}");
        }
    }

    [Fact]
    public void Whoever_looks_around_his_town_before_his_car_comes_stays_where_he_looks()
    {
        StartInCity();
        var (truck, hasUnloaded) = (World.Scenes.Find<AnimatedTruckView>()!, false);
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
    public void No_car_drives_through_the_one_that_comes_home()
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
    public void The_car_comes_again_though_he_has_left_the_town_while_it_drove()
    {
        StartInCityWith(OpenPawnshop);
        DisableNetworthPopups();
        var (truck, hasUnloaded) = (World.Scenes.Find<AnimatedTruckView>()!, false);
        Send(new TriggerLoadObjCity(HelperCity.GetPlayerCarAnimationPosition(PlayerCarPosition.AFTER_AUCTION)));
        RunSteps(240);
        VisitPawnshop(300);
        truck.OnDoGoToStorageCompleteEvent = () => hasUnloaded = true;
        Send(new TriggerLoadObjCity(HelperCity.GetPlayerCarAnimationPosition(PlayerCarPosition.AFTER_AUCTION)));
        RunUntil(() => hasUnloaded);
    }

    [Fact]
    public void The_mail_has_gone_when_he_comes_back_from_a_room()
    {
        StartInCityWith(OpenPawnshop);
        DisableNetworthPopups();
        Send(new TriggerLoadObjCity(CityPropBuilder.MailVanObjectId));
        RunUntil(static () => World.Current.Scenes.FindObject(CityPropBuilder.MailVanObjectId) is not null);
        RunSteps(120);
        VisitPawnshop(600);
        RunSteps(600);
        Assert.Null(World.Scenes.FindObject(CityPropBuilder.MailVanObjectId));
    }

    [Fact]
    public void Who_is_sent_inside_doesnt_wait_for_coins_that_are_on_their_way()
    {
        StartInCityWith(OpenPawnshop);
        DisableNetworthPopups();
        var shop = City.GetBuildingViewByType(BuildingType.PAWNSHOP)!;
        Proxy.NextFaults.Enqueue(FaultyProxy.Fault.NoResponse);
        Tap(shop);
        Assert.True(shop.doingPreCollect);
        HelperCity.GoToBuilding(BuildingType.PAWNSHOP, enterBuildingDirectly: true);
        RunUntil(() => Pages.currentPage == shop.GetBuildingPage());
        RunSteps(300);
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
