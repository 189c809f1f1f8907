namespace Vantor;

/// <summary>The player's haul car brings the finds of an auction home: from the edge of the town to the Storage, and away again.</summary>
public class AnimatedTruckView : Component
{
    const float LookAhead = 0.025f, LongerInTutorial = 2;

    public PlayerCarPosition playerCarPosition = PlayerCarPosition.AFTER_AUCTION;
    public Vector3[] path = [];

    /// <summary>Takes the car; it is what moves.</summary>
    public SceneObject carParent = null!;

    /// <summary>Seconds of the way, at the Storage, and before it sets off.</summary>
    public float moveDuration = 5, delayToGoBack = 2.3f, delayToMoveAfterExitAuction = 1;

    /// <summary>Rides along.</summary>
    public VirtualCamera? virtualCamera;

    public PlayAudioData enterMapSound = new() { audioClip = AudioList.MAP_DELIVERY_TRUCK_ENTER };
    public PlayAudioData engineSound = new() { audioClip = AudioList.MAP_DELIVERY_TRUCK_ENGINE };
    public PlayAudioData parkSound = new() { audioClip = AudioList.MAP_DELIVERY_TRUCK_PARK };

    readonly Listeners listeners = new();
    SceneObject? car;

    public Action? OnDoGoToStorageCompleteEvent { get; set; }

    public Action? OnDoGoBackFromStorageCompleteEvent { get; set; }

    protected override void OnEnabled() => listeners.Add<TriggerLoadObjCity>(load =>
    {
        if (load.cityObjectId == HelperCity.GetPlayerCarAnimationPosition(playerCarPosition) && car.OrNone() is null)
            StartRoutine(Haul());
    }).Add<TriggerLoadScene>(_ => StopEngine());

    protected override void OnDisabled()
    {
        listeners.RemoveAll();
        if (car.OrNone() is not null)
            StopEngine();
    }

    IEnumerator Haul()
    {
        var loading = HelperCity.LoadModelAndAwait(CityCars.SelectedAddress, carParent);
        yield return new WaitUntil(() => loading.IsCompleted);
        if (loading.Result is not { } loaded)
            yield break;
        car = loaded;
        RightOfWay.Give(carParent, true);
        var way = new Path3(path);
        carParent.Position = way.At(0);
        yield return new WaitSeconds(delayToMoveAfterExitAuction);
        EnableCam();
        Send(new TriggerAudio(enterMapSound));
        yield return Drive(way);
        Send(new TriggerAudio(parkSound));
        yield return new WaitSeconds(delayToGoBack + (HelperCore.CheckTutorial(TutorialStageType.FirstAuction) ? LongerInTutorial : 0));
        DisableCam();
        OnDoGoToStorageCompleteEvent?.Invoke();
        yield return Drive(new Path3([.. path.Reverse()]));
        RightOfWay.Give(carParent, false);
        car?.Destroy();
        car = null;
        OnDoGoBackFromStorageCompleteEvent?.Invoke();
    }

    IEnumerator Drive(Path3 way)
    {
        Send(new TriggerAudio(engineSound));
        var drive = new PathTween(carParent, way) { Seconds = moveDuration, Ease = Ease.SineInOut, LookAhead = LookAhead };
        yield return new WaitUntil(() => drive.IsDone);
        StopEngine();
    }

    void StopEngine() => Send(new TriggerAudio(engineSound, mustStop: true));

    /// <summary>Lets the player see what he has brought home; whoever touches the city goes on at once.</summary>
    public void EnableCam()
    {
        if (virtualCamera is not null && CitySelectSystem.AcceptsTaps)
            Send(new TriggerChangeSecondaryVirtualCamera(virtualCamera));
    }

    public void DisableCam()
    {
        if (World.Scenes.Find<CameraManager>()?.activeSecondaryVirtualCamera == virtualCamera)
            HelperCity.ReturnCameraToCity();
    }
}
