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

    /// <summary>How long the car takes to catch up with the camera, in seconds.</summary>
    const float CatchUpSeconds = 1.3f;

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

    /// <summary>Seconds for which the car stops at the storage, in addition to the time in which the porter unloads it.</summary>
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

    /// <summary>Seconds in which the porter takes the parcels from the car.</summary>
    float unloadingSeconds;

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

    /// <summary>
    /// Remembers that the player has touched the city. If the car hasn't appeared yet, also returns the camera to the city, except during a tutorial.
    /// </summary>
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

    /// <summary>
    /// How far ahead of the car the camera waits for it, in metres. The car appears just outside the picture, which shows less of the road in a tall window.
    /// </summary>
    float MetresAheadAtStart
    {
        get
        {
            const float carLength = 3.5f, metresToEdgePerWidth = 7.6f;
            return carLength + metresToEdgePerWidth * WindowWidthToHeight;
        }
    }

    float WindowWidthToHeight => World.Ui.ScreenSizeInPixels.X / World.Ui.ScreenSizeInPixels.Y;

    /// <summary>Moves the camera to the road at once, so that the loading screen opens on the place where the car will arrive.</summary>
    void ShowRoadAheadOfCar()
    {
        // the camera follows a point ahead of the car's parent object, so it can show the road before the car has loaded
        carParent.Position = path[0];
        carParent.Rotation = Maths.DirectionToRotation(path[1] - path[0]);
        AimCameraAheadOfCar(MetresAheadAtStart);
        if (virtualCamera is null)
            return;

        virtualCamera.FollowOffset = drivingCameraOffset;
        HelperCore.ShowSecondaryCamera(virtualCamera);

        // show the road at once, without a flight of the camera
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

    /// <summary>Loads the player's car with the parcels on it. <see cref="car"/> stays null if its model is missing.</summary>
    IEnumerator LoadCar()
    {
        var loading = HelperCity.LoadModelAndAwait(HaulCarModels.SelectedCarAssetAddress, carParent);
        yield return new WaitUntil(() => loading.IsCompleted);
        car = loading.Result;
        if (car is null)
            yield break;

        var carModel = car.GetInBranch<ModelView>(withInactive: true);
        if (carModel is not null)
        {
            carModel.ModelStateName = LoadedState;
            HaulCarUnloading.HideParcels(carModel, shownCount: ItemCount);
        }

        // the parent object is where the rear axle is, so the middle of the car lies ahead of it
        car.LocalPosition = new(0, 0, MetresBetweenAxles / 2);
    }

    /// <summary>Lets the car appear as soon as the road is free, and drives it to the storage.</summary>
    IEnumerator DriveToStorage()
    {
        // the other cars leave the road or stop before it
        var wayToStorage = new Path3D(path);
        carParent.Position = wayToStorage.GetPoint(0);
        TrafficController.ReserveLane(World, wayToStorage);
        yield return new WaitSeconds(delayToMoveAfterExitAuction);
        yield return WaitForLane();

        // at first, the camera shows the road ahead of the car, until the car has caught up with it
        carParent.SetActive(true);
        SendPorterToStorage();
        FollowCar();
        this.TweenValue(() => MetresAheadAtStart, 0, AimCameraAheadOfCar, CatchUpSeconds, Ease.SineInOut);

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
        var seconds = unloadingSeconds + delayToGoBack;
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

    /// <summary>Lets the porter wait for the car at the storage, and unload it there.</summary>
    void SendPorterToStorage()
    {
        if (FindBuilding(BuildingType.DEPOSIT) is not { } storage || car!.GetInBranch<ModelView>() is not { } carModel)
            return;

        unloadingSeconds = HaulCarUnloading.GetLoadingSeconds(carModel);
        HaulCarUnloading.Start(carModel, stop: path[^1], storage);
    }

    /// <summary>Moves the camera closer, so that it shows the car, the porter and the gate.</summary>
    void ShowUnloading()
    {
        if (virtualCamera?.FollowedObject is not { } cameraTarget)
            return;

        // in a tall window, the camera stays further away and looks at a place closer to the car, because the car and the gate must fit into its width
        const float widthToHeightAtUsualDistance = 0.93f;
        var distanceFactor = MathF.Max(1, widthToHeightAtUsualDistance / WindowWidthToHeight);
        var cameraOffset = unloadingCameraOffset * distanceFactor;
        var visiblePlace = unloadingPlace / distanceFactor;
        cameraTarget.TweenValue(static () => 0, 1, ApproachUnloadingPlace, ApproachSeconds, Ease.SineInOut);

        void ApproachUnloadingPlace(float progress)
        {
            // the camera has followed the car itself until now
            cameraTarget.LocalPosition = visiblePlace * progress;
            virtualCamera.FollowOffset = Vector3.Lerp(drivingCameraOffset, cameraOffset, progress);
        }
    }

    /// <summary>Drives on around the block, out of the city and into a tunnel. Meanwhile, the camera returns to the city.</summary>
    IEnumerator DriveAway()
    {
        StopFollowingCar();
        IsPlayerWatching = false;
        yield return WaitForLane();

        Send(new TriggerAudio(engineSound));
        var firstSection = exitPath[..2];
        var otherSections = exitPath[1..];
        yield return DriveRoute(firstSection, CitySpeed, accelerates: true);
        yield return DriveRoute(otherSections, CitySpeed);

        // the car has left the city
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

        // the average speed of a car that accelerates is half of its final speed, so it needs twice the time
        return accelerates
            ? StartDrive(route, secondsAtFullSpeed * 2, Ease.QuadIn)
            : StartDrive(route, secondsAtFullSpeed, Ease.Linear);
    }

    /// <summary>Waits until no other cars are on the road, but only for a few seconds.</summary>
    IEnumerator WaitForLane()
    {
        var deadline = World.Time.ScaledSeconds + MaxWaitSeconds;

        // give all cars one step to report whether they are on the road
        yield return null;
        yield return new WaitUntil(() => TrafficController.IsReservedLaneEmpty(World) || World.Time.ScaledSeconds > deadline);
    }

    /// <summary>Drives at a constant speed, and brakes between the last two points of the path. The camera stops following the car when the player taps.</summary>
    IEnumerator DriveToLastPoint()
    {
        Send(new TriggerAudio(engineSound));
        var fastRoute = new Path3D(path[..^1]);
        var brakingRoute = new Path3D(path[^2..]);

        // a car that brakes has half of its full speed on average. Without braking, it would drive twice as far in the same time
        var metresWithoutBraking = brakingRoute.Length * 2;
        var fullSpeed = (fastRoute.Length + metresWithoutBraking) / moveDuration;
        var fastSeconds = fastRoute.Length / fullSpeed;
        var brakingSeconds = metresWithoutBraking / fullSpeed;

        yield return WaitForDrive(StartDrive(fastRoute, fastSeconds, Ease.Linear));
        ShowUnloading();
        yield return WaitForDrive(StartDrive(brakingRoute, brakingSeconds, Ease.QuadOut));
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

    /// <summary>
    /// Starts to move the car along a route. Its parent object is at the rear axle, and looks at the point of the route where the front axle is.
    /// </summary>
    PathTween StartDrive(Path3D route, float seconds, Ease ease) => new(carParent, route)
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
