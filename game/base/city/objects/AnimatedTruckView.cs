namespace Vantor;

/// <summary>
/// Shows how the player's haul car brings home the items from an auction. The car drives from the edge of the city to the storage, and then out of the city.
/// </summary>
public class AnimatedTruckView : Component
{
    /// <summary>The state in which the car's model carries the items from the auction.</summary>
    const string LoadedState = "loaded";

    /// <summary>The distance between the axles. Both follow the path, so that the car turns as a real one does.</summary>
    const float MetresBetweenAxles = 2.8f;

    /// <summary>The speeds at which the car leaves the city, and then drives on the country road, in metres per second. Other cars are equally fast.</summary>
    const float CitySpeed = 6.5f, CountrySpeed = 8;

    /// <summary>How many seconds longer the car stops at the storage after the player's first auction.</summary>
    const float ExtraTutorialSeconds = 2;

    /// <summary>The longest time for which the car waits until the road is free. In seconds.</summary>
    const float MaxWaitSeconds = 6;

    /// <summary>How far ahead of the car the camera waits for it, in metres. The car appears outside the picture, and then drives into it.</summary>
    const float MaxMetresAhead = 17;

    /// <summary>How long the car takes to catch up with the camera, in seconds.</summary>
    const float CatchUpSeconds = 2;

    /// <summary>How long the camera takes to come closer to the storage, in seconds.</summary>
    const float ApproachSeconds = 1.6f;

    public PlayerCarPosition playerCarPosition = PlayerCarPosition.AFTER_AUCTION;
    public Vector3[] path = [];

    /// <summary>The way from the storage out of the city. The car accelerates between the first two points.</summary>
    public Vector3[] exitPath = [];

    /// <summary>The way from the end of <see cref="exitPath"/> to the tunnel in which the car disappears.</summary>
    public Vector3[] countryPath = [];

    /// <summary>The parent object of the car. It moves along <see cref="path"/>, and the car moves with it.</summary>
    public SceneObject carParent = null!;

    /// <summary>The seconds that the car needs for the way to the storage.</summary>
    public float moveDuration = 5;

    /// <summary>Seconds for which the car stops at the storage.</summary>
    public float delayToGoBack = 2.3f;

    /// <summary>Where the camera is during the drive, as seen from the car.</summary>
    public Vector3 drivingCameraOffset;

    /// <summary>Where the camera is while the porter unloads the car, as seen from the place between the car and the gate.</summary>
    public Vector3 unloadingCameraOffset;

    /// <summary>The place between the car and the gate, as seen from the car.</summary>
    public Vector3 unloadingPlace;

    /// <summary>Seconds between the player's return to the city and the start of the car.</summary>
    public float delayToMoveAfterExitAuction = 1;

    /// <summary>The number of items that the car brings. It carries at most one parcel for each.</summary>
    public int ItemCount { get; set; } = int.MaxValue;

    /// <summary>The camera that follows the car. Null if no camera follows it.</summary>
    public VirtualCamera? virtualCamera;

    public PlayAudioData enterMapSound = new() { audioClip = AudioList.MAP_DELIVERY_TRUCK_ENTER };
    public PlayAudioData engineSound = new() { audioClip = AudioList.MAP_DELIVERY_TRUCK_ENGINE, audioType = AudioType.AMBIENCE };
    public PlayAudioData parkSound = new() { audioClip = AudioList.MAP_DELIVERY_TRUCK_PARK };

    readonly Listeners listeners = new();
    SceneObject? car;
    CameraManager? cameras;

    /// <summary>Whether the player has tapped the city since the last step.</summary>
    bool isTapped;

    /// <summary>Whether the player has touched the city since the car was loaded.</summary>
    bool hasTouchedCity;

    /// <summary>Called when the car has been unloaded at the storage.</summary>
    public Action? OnDoGoToStorageCompleteEvent { get; set; }

    /// <summary>Called when the car has disappeared.</summary>
    public Action? OnDoGoBackFromStorageCompleteEvent { get; set; }

    /// <summary>Whether the player is watching the car. Popups wait until the view has returned to the city.</summary>
    public bool IsPlayerWatching { get; private set; }

    protected override void OnEnabled() => listeners
        .Add<TriggerLoadObjCity>(OnTriggerLoadObject)
        .Add<TriggerLoadScene>(_ => StopEngine())
        .Add<OnTap>(tap => isTapped |= !tap.isPointerOverUIObject)
        .Add<OnStartClick>(OnTouch);

    /// <summary>If the player touches the city before the car has appeared, returns the camera to the city.</summary>
    void OnTouch(OnStartClick touch)
    {
        if (touch.isPointerOverUIObject)
            return;

        hasTouchedCity = true;
        var hasCarAppeared = carParent.IsActiveSelf;
        if (!hasCarAppeared && !HelperCore.HasTutorial())
            StopFollowingCar();
    }

    /// <summary>Starts the truck's drive to the storage and back, if the event is meant for this place and no truck is driving.</summary>
    void OnTriggerLoadObject(TriggerLoadObjCity load)
    {
        var isDriving = car.NullIfDestroyed() is not null;
        var idOfThisPlace = HelperCity.GetPlayerCarAnimationPosition(playerCarPosition);
        if (isDriving || load.cityObjectId != idOfThisPlace)
            return;

        IsPlayerWatching = true;
        StartRoutine(DriveToStorageAndBack());
    }

    protected override void OnDisabled()
    {
        listeners.RemoveAll();
        IsPlayerWatching = false;
        if (car.NullIfDestroyed() is not { } drivingCar)
            return;

        TrafficController.ReleaseReservedLane(World);
        StopEngine();

        // the next car will use the same parent object
        World.Tweens.Kill(carParent);
        drivingCar.Destroy();
        car = null;
    }

    IEnumerator DriveToStorageAndBack()
    {
        // if the player touches the city from now on, the camera doesn't follow the car
        hasTouchedCity = false;

        // the car stays invisible until the road is free
        carParent.SetActive(false);
        ShowRoadAheadOfCar();
        yield return LoadCar();
        if (car is null)
        {
            StopFollowingCar();
            IsPlayerWatching = false;
            yield break;
        }

        yield return DriveToStorage();
        yield return WaitAtStorage();
        yield return DriveAway();
    }

    /// <summary>Moves the camera to the road at once, so that the loading screen opens on the place where the car will arrive.</summary>
    void ShowRoadAheadOfCar()
    {
        // the camera follows a point ahead of this object, which doesn't contain the car yet
        carParent.Position = path[0];
        carParent.Rotation = Maths.DirectionToRotation(path[1] - path[0]);
        AimCameraAheadOfCar(MaxMetresAhead);
        if (virtualCamera is null)
            return;

        virtualCamera.FollowOffset = drivingCameraOffset;
        HelperCore.ShowSecondaryCamera(virtualCamera);
        World.Cameras.EndBlend();
        RemoveOtherCarsFromPicture(virtualCamera.FollowedObject!.Position);
    }

    /// <summary>Moves the cars on this road out of the picture, while the loading screen still hides them. Otherwise, the player could take the first one for
    /// the haul car.</summary>
    /// <param name="middleOfPicture">The point that the camera shows.</param>
    void RemoveOtherCarsFromPicture(Vector3 middleOfPicture)
    {
        const float visibleMetres = 24;
        foreach (var otherCar in World.Scenes.FindAll<CarSpeedController>())
            if (Vector3.Distance(otherCar.Object.Position, middleOfPicture) < visibleMetres)
                otherCar.SkipAhead();
    }

    /// <param name="metres">The distance between the car and the point ahead of it that the camera shows.</param>
    void AimCameraAheadOfCar(float metres) => virtualCamera?.FollowedObject?.LocalPosition = new(0, 0, metres);

    IEnumerator LoadCar()
    {
        var loading = HelperCity.LoadModelAndAwait(HaulCarModels.SelectedCarAssetAddress, carParent);
        yield return new WaitUntil(() => loading.IsCompleted);
        car = loading.Result;
        if (car?.GetInBranch<ModelView>(withInactive: true) is { } carModel)
        {
            carModel.ModelStateName = LoadedState;
            HaulCarUnloading.HideParcels(carModel, shownCount: ItemCount);
        }

        // the rear axle is on the path
        car?.LocalPosition = new(0, 0, MetresBetweenAxles / 2);
    }

    IEnumerator DriveToStorage()
    {
        // the car appears when the traffic has left the road
        var wayToStorage = new Path3D(path);
        carParent.Position = wayToStorage.GetPoint(0);
        TrafficController.ReserveLane(World, wayToStorage);
        yield return new WaitSeconds(delayToMoveAfterExitAuction);
        yield return WaitForLane();

        carParent.SetActive(true);
        FollowCar();
        this.TweenValue(static () => MaxMetresAhead, 0, AimCameraAheadOfCar, CatchUpSeconds, Ease.SineInOut);

        // forget earlier taps, because a tap moves the camera away from the car
        isTapped = false;
        Send(new TriggerAudio(enterMapSound));
        yield return DriveToLastPoint();
        Send(new TriggerAudio(parkSound));

        // the other cars leave the way out of the city while this one is unloaded
        TrafficController.ReserveLane(World, new Path3D(exitPath));
    }

    /// <summary>Stops for some seconds, in which the porter unloads the car. A tap moves the camera back to the city.</summary>
    IEnumerator WaitAtStorage()
    {
        var seconds = delayToGoBack;
        if (HelperCore.CheckTutorial(TutorialStageType.FirstAuction))
            seconds += ExtraTutorialSeconds;
        yield return WaitAndReturnCameraIfTapped(seconds);
        OnDoGoToStorageCompleteEvent?.Invoke();
    }

    IEnumerator WaitAndReturnCameraIfTapped(float seconds)
    {
        var endTime = World.Time.ScaledSeconds + seconds;
        do
        {
            yield return null;
            ReturnCameraIfTapped();
        }
        while (World.Time.ScaledSeconds < endTime);
    }

    /// <summary>Sends the porter to the car, which is about to stop.</summary>
    void UnloadCar()
    {
        var wayToStop = path[^1] - carParent.Position;
        if (FindBuilding(BuildingType.DEPOSIT) is { } storage && car!.GetInBranch<ModelView>() is { } carModel)
            HaulCarUnloading.Start(carModel, wayToStop, storage);
    }

    /// <summary>Moves the camera closer, so that it shows the car, the porter and the gate.</summary>
    void ShowUnloading()
    {
        if (virtualCamera?.FollowedObject is not { } cameraTarget)
            return;

        cameraTarget.TweenValue(static () => 0, 1, progress =>
        {
            cameraTarget.LocalPosition = unloadingPlace * progress;
            virtualCamera.FollowOffset = Vector3.Lerp(drivingCameraOffset, unloadingCameraOffset, progress);
        }, ApproachSeconds, Ease.SineInOut);
    }

    /// <summary>Drives on around the block, out of the city and into a tunnel. Meanwhile, the camera returns to the city.</summary>
    IEnumerator DriveAway()
    {
        StopFollowingCar();
        IsPlayerWatching = false;
        yield return WaitForLane();
        Send(new TriggerAudio(engineSound));
        yield return DriveRoute(exitPath[..2], CitySpeed, accelerates: true);
        yield return DriveRoute(exitPath[1..], CitySpeed);
        StopEngine();
        TrafficController.ReleaseReservedLane(World);
        yield return DriveRoute(countryPath, CountrySpeed);

        car?.Destroy();
        car = null;
        OnDoGoBackFromStorageCompleteEvent?.Invoke();
    }

    /// <summary>Drives at a constant speed, or accelerates to this speed.</summary>
    /// <param name="accelerates">Whether the car stands at first, and reaches its full speed at the end of the route.</param>
    PathTween DriveRoute(Vector3[] points, float fullSpeed, bool accelerates = false)
    {
        var route = new Path3D(points);
        var secondsAtFullSpeed = route.Length / fullSpeed;

        // the average speed of a car that accelerates is half of its final speed
        return accelerates
            ? CreateDrive(route, secondsAtFullSpeed * 2, Ease.QuadIn)
            : CreateDrive(route, secondsAtFullSpeed, Ease.Linear);
    }

    /// <summary>Waits until no other cars are on the road, but only for a few seconds.</summary>
    IEnumerator WaitForLane()
    {
        var deadline = World.Time.ScaledSeconds + MaxWaitSeconds;

        // give all cars one step to report whether they are on the road
        yield return null;
        yield return new WaitUntil(() => TrafficController.IsReservedLaneEmpty(World) || World.Time.ScaledSeconds > deadline);
    }

    /// <summary>
    /// Drives at a constant speed, and brakes between the last two points of the path. The camera stops following the car when the player taps.
    /// </summary>
    IEnumerator DriveToLastPoint()
    {
        Send(new TriggerAudio(engineSound));
        var fastRoute = new Path3D(path[..^1]);
        var brakingRoute = new Path3D(path[^2..]);

        // a car that brakes has half of its full speed on average, so it needs as long as for twice this distance at full speed
        var brakingLengthAtFullSpeed = brakingRoute.Length * 2;
        var fullSpeed = (fastRoute.Length + brakingLengthAtFullSpeed) / moveDuration;
        yield return WaitForDrive(CreateDrive(fastRoute, fastRoute.Length / fullSpeed, Ease.Linear));
        UnloadCar();
        ShowUnloading();
        yield return WaitForDrive(CreateDrive(brakingRoute, brakingLengthAtFullSpeed / fullSpeed, Ease.QuadOut));
        StopEngine();
    }

    IEnumerator WaitForDrive(PathTween drive)
    {
        do
        {
            yield return null;
            ReturnCameraIfTapped();
        }
        while (!drive.IsDone);
    }

    PathTween CreateDrive(Path3D route, float seconds, Ease ease) => new(carParent, route)
    {
        Seconds = seconds,
        Ease = ease,
        LookAheadPathFraction = MetresBetweenAxles / route.Length,
    };

    void StopEngine() => Send(new TriggerAudio(engineSound, mustStop: true));

    bool IsCameraOnCar
    {
        get
        {
            cameras = cameras.NullIfDestroyed() ?? World.Scenes.Find<CameraManager>();
            return cameras?.activeSecondaryVirtualCamera == virtualCamera;
        }
    }

    /// <summary>
    /// Makes the camera follow the haul car. Once the player has touched the city to look around, the camera follows the car only during a tutorial.
    /// </summary>
    public void EnableCam()
    {
        var wantsToSeeCar = !hasTouchedCity || HelperCore.HasTutorial();
        if (virtualCamera is not null && CitySelectSystem.AcceptsTaps && wantsToSeeCar)
            HelperCore.ShowSecondaryCamera(virtualCamera);
    }

    void FollowCar() => EnableCam();

    void StopFollowingCar() => DisableCam();

    /// <summary>
    /// Stops the camera from following the haul car. Shows the part of the city between the storage and the pawnshop instead, because the player goes there
    /// next. If the player has selected something in the city, shows that.
    /// </summary>
    public void DisableCam()
    {
        if (!IsCameraOnCar)
            return;

        // the player doesn't see this movement of the main camera, because the other camera still shows the car
        var storage = FindBuilding(BuildingType.DEPOSIT);
        var pawnshop = FindBuilding(BuildingType.PAWNSHOP);
        var hasSelection = GameData.City.HasSelectedSomething();
        if (!hasSelection && storage is not null && pawnshop is not null)
        {
            var fromStorageToMiddle = (pawnshop.Object.Position - storage.Object.Position) / 2;
            var offset = new Vector2(fromStorageToMiddle.X, fromStorageToMiddle.Z);
            Send(new TriggerCameraFocusPosition(storage.Object, offsetPosition: offset, imediate: true));
        }

        HelperCore.ReturnToMainCamera();
    }

    static BuildingView? FindBuilding(BuildingType type) => GameData.City.BuildingsView.Find(view => view.GetBuildingType() == type);

    /// <summary>Moves the camera back to the city if the player has tapped the city since the last step. Tutorials ignore the tap.</summary>
    void ReturnCameraIfTapped()
    {
        // a tap on the sign above a building also selects something
        var hasTapped = isTapped || GameData.City.HasSelectedSomething();
        if (hasTapped && !HelperCore.HasTutorial())
            StopFollowingCar();
        isTapped = false;
        if (!IsCameraOnCar)
            IsPlayerWatching = false;
    }
}
