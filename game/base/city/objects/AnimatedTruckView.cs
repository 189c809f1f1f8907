namespace Vantor;

/// <summary>Shows how the player's haul car brings home the items from an auction. The car drives from the edge of the city to the storage and back.</summary>
public class AnimatedTruckView : Component
{
    const string LoadedState = "loaded";
    const float LookAhead = 0.025f, ExtraTutorialSeconds = 2, MaxWaitSeconds = 6;

    public PlayerCarPosition playerCarPosition = PlayerCarPosition.AFTER_AUCTION;
    public Vector3[] path = [];

    /// <summary>The parent object of the car. It moves along <see cref="path"/>, and the car moves with it.</summary>
    public SceneObject carParent = null!;

    /// <summary>The seconds that the car needs for the way to the storage. The way back takes the same time.</summary>
    public float moveDuration = 5;

    /// <summary>Seconds for which the car stops at the storage.</summary>
    public float delayToGoBack = 2.3f;

    /// <summary>Seconds between the player's return to the city and the start of the car.</summary>
    public float delayToMoveAfterExitAuction = 1;

    /// <summary>The camera that follows the car. Null if no camera follows it.</summary>
    public VirtualCamera? virtualCamera;

    public PlayAudioData enterMapSound = new() { audioClip = AudioList.MAP_DELIVERY_TRUCK_ENTER };
    public PlayAudioData engineSound = new() { audioClip = AudioList.MAP_DELIVERY_TRUCK_ENGINE, audioType = AudioType.AMBIENCE };
    public PlayAudioData parkSound = new() { audioClip = AudioList.MAP_DELIVERY_TRUCK_PARK };

    readonly Listeners listeners = new();
    SceneObject? car;
    CameraManager? cameras;
    bool isTapped, hasTouchedCity;

    public Action? OnDoGoToStorageCompleteEvent { get; set; }

    public Action? OnDoGoBackFromStorageCompleteEvent { get; set; }

    /// <summary>Whether the player is watching the car. Popups wait until the view has returned to the city.</summary>
    public bool IsPlayerWatching { get; private set; }

    protected override void OnEnabled() => listeners.Add<TriggerLoadObjCity>(load =>
    {
        if (load.cityObjectId == HelperCity.GetPlayerCarAnimationPosition(playerCarPosition) && car.NullIfDestroyed() is null)
        {
            IsPlayerWatching = true;
            StartRoutine(DriveToStorageAndBack());
        }
    }).Add<TriggerLoadScene>(_ => StopEngine()).Add<OnTap>(tap => isTapped |= !tap.isPointerOverUIObject)
        .Add<OnStartClick>(touch => hasTouchedCity |= !touch.isPointerOverUIObject);

    protected override void OnDisabled()
    {
        listeners.RemoveAll();
        IsPlayerWatching = false;
        if (car.NullIfDestroyed() is not { } left)
            return;

        TrafficController.ReleaseReservedLane(World);
        StopEngine();

        // stop moving the car's parent object, because the next car will use the same object
        World.Tweens.Kill(carParent);
        left.Destroy();
        car = null;
    }

    IEnumerator DriveToStorageAndBack()
    {
        hasTouchedCity = false;
        // hide the car until the road is free of other traffic
        carParent.SetActive(false);
        var loading = HelperCity.LoadModelAndAwait(HaulCarModels.SelectedCarAssetAddress, carParent);
        yield return new WaitUntil(() => loading.IsCompleted);
        if (loading.Result is not { } loaded)
        {
            IsPlayerWatching = false;
            yield break;
        }

        car = loaded;
        car.GetInBranch<ModelView>()?.ModelStateName = LoadedState;
        var route = new Path3D(path);
        carParent.Position = route.GetPoint(0);
        TrafficController.ReserveLane(World, route);
        yield return new WaitSeconds(delayToMoveAfterExitAuction);
        yield return WaitForLane();
        carParent.SetActive(true);
        EnableCam();
        isTapped = false;
        Send(new TriggerAudio(enterMapSound));
        yield return DriveAlong(route);
        TrafficController.ReleaseReservedLane(World);
        Send(new TriggerAudio(parkSound));
        var departure = World.Time.ScaledSeconds + delayToGoBack + (HelperCore.CheckTutorial(TutorialStageType.FirstAuction) ? ExtraTutorialSeconds : 0);
        yield return new WaitUntil(() => ReturnCameraIfTapped() && World.Time.ScaledSeconds >= departure);
        DisableCam();
        IsPlayerWatching = false;
        car.GetInBranch<ModelView>()?.ModelStateName = "";
        OnDoGoToStorageCompleteEvent?.Invoke();
        TrafficController.ReserveLane(World, route);
        yield return WaitForLane();
        yield return DriveAlong(new Path3D([.. path.Reverse()]));
        TrafficController.ReleaseReservedLane(World);
        car?.Destroy();
        car = null;
        OnDoGoBackFromStorageCompleteEvent?.Invoke();
    }

    /// <summary>Waits until no other cars are on the road, but only for a few seconds.</summary>
    IEnumerator WaitForLane()
    {
        var deadline = World.Time.ScaledSeconds + MaxWaitSeconds;
        yield return null;
        yield return new WaitUntil(() => TrafficController.IsReservedLaneEmpty(World) || World.Time.ScaledSeconds > deadline);
    }

    IEnumerator DriveAlong(Path3D route)
    {
        Send(new TriggerAudio(engineSound));
        var drive = new PathTween(carParent, route) { Seconds = moveDuration, Ease = Ease.SineInOut, LookAheadPathFraction = LookAhead };
        yield return new WaitUntil(() => ReturnCameraIfTapped() && drive.IsDone);
        StopEngine();
    }

    void StopEngine() => Send(new TriggerAudio(engineSound, mustStop: true));

    bool IsCameraOnCar => (cameras = cameras.NullIfDestroyed() ?? World.Scenes.Find<CameraManager>())?.activeSecondaryVirtualCamera == virtualCamera;

    /// <summary>
    /// Makes the camera follow the haul car. Once the player has touched the city to look around, the camera follows the car only during a tutorial.
    /// </summary>
    public void EnableCam()
    {
        if (virtualCamera is not null && CitySelectSystem.AcceptsTaps && (!hasTouchedCity || HelperCore.HasTutorial()))
            HelperCore.ShowSecondaryCamera(virtualCamera);
    }

    /// <summary>
    /// Stops the camera from following the haul car. Shows the part of the city between the storage and the pawnshop instead, because the player goes there
    /// next.
    /// </summary>
    public void DisableCam()
    {
        if (!IsCameraOnCar)
            return;

        if (Find(BuildingType.DEPOSIT) is { } storage && Find(BuildingType.PAWNSHOP) is { } shop)
        {
            var half = (shop.Object.Position - storage.Object.Position) / 2;
            Send(new TriggerCameraFocusPosition(storage.Object, offsetPosition: new(half.X, half.Z), imediate: true));
        }

        HelperCity.ReturnCameraToCity();

        static BuildingView? Find(BuildingType type) =>
            GameData.City.BuildingsView.Find(view => view.GetBuildingType() == type);
    }

    /// <summary>
    /// Moves the camera back to the city if the player has tapped the screen. Always returns true, so that a wait condition can call it before its actual
    /// check.
    /// </summary>
    bool ReturnCameraIfTapped()
    {
        if (isTapped && !HelperCore.HasTutorial())
            DisableCam();
        isTapped = false;
        IsPlayerWatching &= IsCameraOnCar;
        return true;
    }
}
