namespace Tests.Game.City;

/// <summary>Tests the truck that drives through the city and brings home the items of an auction.</summary>
public sealed class HaulTruckJourneyTests : CityGameTest
{
    AnimatedTruckView Truck => World.Scenes.Find<AnimatedTruckView>()!;

    VirtualCamera? FollowingCamera => World.Scenes.Find<CameraManager>()!.activeSecondaryVirtualCamera;

    /// <summary>A point of the screen, in pixels, at which the player can touch the city.</summary>
    Vector2 PointOnCity => World.Ui.ScreenSizeInPixels * new Vector2(0.5f, 0.3f);

    /// <summary>Lets the truck drive through the city to the storage, as after an auction.</summary>
    static void StartTruckDrive() => Send(new TriggerLoadObjCity(HelperCity.GetPlayerCarAnimationPosition(PlayerCarPosition.AFTER_AUCTION)));

    [Fact]
    public void Tap_stops_the_camera_from_following_the_haul_truck()
    {
        StartInCity();

        // waits until the camera follows the truck
        StartTruckDrive();
        RunUntil(() => FollowingCamera == Truck.virtualCamera);
        RunSeconds(1);

        // after a tap on the city, no camera must follow the truck any more
        World.TapAt(PointOnCity);
        RunUntil(() => FollowingCamera is null);
        RunSeconds(1.5f);

        // the truck must drive on with turning wheels, and with the items on its bed
        var truckModel = Truck.carParent.GetInBranch<ModelView>()!;
        var wheel = truckModel.FindPart("wheel")!;
        var position = Truck.carParent.Position;
        var wheelRotation = wheel.LocalRotation;
        RunSteps(20);
        Assert.NotEqual(position, Truck.carParent.Position);
        Assert.NotEqual(wheelRotation, wheel.LocalRotation);
        Assert.Equal("loaded", truckModel.ModelStateName);

        // the buildings in the middle of the city must be visible again
        AssertIsOnScreen(BuildingType.DEPOSIT);
        AssertIsOnScreen(BuildingType.PAWNSHOP);
    }

    void AssertIsOnScreen(BuildingType building)
    {
        var position = World.Cameras.WorldToScreen(City.GetBuildingViewByType(building)!.Object.Position);
        var isInFrontOfCamera = position.Z > 0;
        var screen = new Box2(Vector2.Zero, World.Ui.ScreenSizeInPixels);
        Assert.True(isInFrontOfCamera && screen.Contains(new(position.X, position.Y)), $"{building} is outside the screen, at {position}");
    }

    [Fact]
    public void Camera_ignores_the_haul_truck_after_the_player_moves_the_view()
    {
        StartInCity();
        var hasArrived = false;
        Truck.OnDoGoToStorageCompleteEvent = () => hasArrived = true;
        StartTruckDrive();

        // moves the view before the camera begins to follow the truck
        RunSteps(20);
        Drag(from: PointOnCity, offset: new(60, 0));

        // until the truck has arrived, the camera must not follow it
        RunUntil(() =>
        {
            Assert.Null(FollowingCamera);
            return hasArrived;
        });
    }

    [Fact]
    public void City_traffic_does_not_drive_through_the_haul_truck()
    {
        StartInCity();
        var truck = Truck;
        ModelView[] otherCars = [.. World.Scenes.FindAll<ModelView>().Where(IsOtherCar)];
        Assert.NotEmpty(otherCars);

        // the truck drives to the storage and away again, six times
        for (var drive = 0; drive < 6; drive++)
        {
            var isTruckGone = false;
            truck.OnDoGoBackFromStorageCompleteEvent = () => isTruckGone = true;
            StartTruckDrive();

            // it must not touch another car in any step of the game
            RunUntil(() =>
            {
                var isTruckVisible = truck.carParent.IsActiveSelf;
                if (isTruckVisible)
                    Assert.DoesNotContain(otherCars, car => Touches(truck.carParent, car.Object));
                return isTruckGone;
            });

            // the pauses have different lengths, so that each drive meets the other cars at different positions
            RunSteps(240 + drive * 97);
        }

        static bool IsOtherCar(ModelView view) =>
            view.ModelName is "car" or "van" or "bus" or "truck" && view.Object.Parent!.Name is "traffic" or "visitors";

        static bool Touches(SceneObject truck, SceneObject car)
        {
            // X is the distance beside the truck, Z the one before or behind it, in metres
            var distance = Vector3.Transform(car.Position - truck.Position, Quaternion.Inverse(truck.Rotation));
            return MathF.Abs(distance.X) < 1.6f && MathF.Abs(distance.Z) < 3.4f;
        }
    }

    /// <summary>Enters the pawnshop, stays there for some seconds, and returns to the city. The city is hidden meanwhile.</summary>
    void VisitPawnshop(float seconds)
    {
        HelperCity.GoToBuilding(BuildingType.PAWNSHOP, enterBuildingDirectly: true);
        RunUntil(static () => World.Current.Scenes.Find<BaseUpgradeBuildingMenu>() is { fromOutCity: true });
        RunSeconds(seconds);
        GoBackToCity();
    }

    [Fact]
    public void Haul_truck_can_arrive_again_after_its_drive_was_interrupted()
    {
        StartInCityWith(OpenPawnshop);
        DisableNetworthPopups();

        // the player enters the pawnshop during the drive, which hides the city and ends the drive
        StartTruckDrive();
        RunSeconds(4);
        VisitPawnshop(seconds: 5);

        // the next drive must reach the storage
        var hasArrived = false;
        Truck.OnDoGoToStorageCompleteEvent = () => hasArrived = true;
        StartTruckDrive();
        RunUntil(() => hasArrived);
    }

    [Fact]
    public void Mail_van_is_gone_after_the_player_returns_from_a_building()
    {
        StartInCityWith(OpenPawnshop);
        DisableNetworthPopups();

        // a mail van drives through the city
        Send(new TriggerLoadObjCity(CityPropBuilder.MailVanObjectId));
        RunUntil(static () => World.Current.Scenes.FindObject(CityPropBuilder.MailVanObjectId) is not null);
        RunSeconds(2);

        // after a visit to the pawnshop, the van must be gone
        VisitPawnshop(seconds: 10);
        RunSeconds(10);
        Assert.Null(World.Scenes.FindObject(CityPropBuilder.MailVanObjectId));
    }

    [Fact]
    public void Building_can_be_entered_while_its_income_is_still_being_collected()
    {
        StartInCityWith(OpenPawnshop);
        DisableNetworthPopups();
        var shop = City.GetBuildingViewByType(BuildingType.PAWNSHOP)!;

        // a tap collects the income, but the server's response doesn't arrive, so the game still waits for it
        Proxy.NextFaults.Enqueue(FaultyProxy.Fault.NoResponse);
        Tap(shop);
        Assert.True(shop.doingPreCollect);

        // the player must be able to enter the pawnshop nevertheless, and to leave it again
        HelperCity.GoToBuilding(BuildingType.PAWNSHOP, enterBuildingDirectly: true);
        RunUntil(() => Pages.currentPage == shop.GetBuildingPage());
        RunSeconds(5);
        GoBackToCity();
    }

    /// <summary>Makes the pawnshop available, with income that can be collected.</summary>
    static void OpenPawnshop(PlayerData state)
    {
        var shop = FindSavedBuilding(state, "pawnshop_path");
        shop.cityBuildingStatus = BuildingStatus.NORMAL;
        shop.level = 6;
        shop.collectDataStartTime = GameTimeController.GetServerCurrentTime().AddHours(-3);
    }
}
