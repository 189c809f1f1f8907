namespace Vantor;

/// <summary>The player's haul car brings the finds of an auction home: from the edge of the town to the Storage, and away again.</summary>
public class AnimatedTruckView : Component
{
    const string Loaded = "loaded";
    const float LookAhead = 0.025f, LongerInTutorial = 2, MostPatience = 6;

    public PlayerCarPosition playerCarPosition = PlayerCarPosition.AFTER_AUCTION;
    public Vector3[] path = [];

    /// <summary>Takes the car; it is what moves.</summary>
    public SceneObject carParent = null!;

    /// <summary>Seconds of the way, at the Storage, and before it sets off.</summary>
    public float moveDuration = 5, delayToGoBack = 2.3f, delayToMoveAfterExitAuction = 1;

    /// <summary>Rides along.</summary>
    public VirtualCamera? virtualCamera;

    public PlayAudioData enterMapSound = new() { audioClip = AudioList.MAP_DELIVERY_TRUCK_ENTER };
    public PlayAudioData engineSound = new() { audioClip = AudioList.MAP_DELIVERY_TRUCK_ENGINE, audioType = AudioType.AMBIENCE };
    public PlayAudioData parkSound = new() { audioClip = AudioList.MAP_DELIVERY_TRUCK_PARK };

    readonly Listeners listeners = new();
    SceneObject? car;
    CameraManager? cameras;
    bool isTapped, looksElsewhere;

    public Action? OnDoGoToStorageCompleteEvent { get; set; }

    public Action? OnDoGoBackFromStorageCompleteEvent { get; set; }

    /// <summary>Whether the player looks on, until the finds are in and he sees his town again; nothing should come between them.</summary>
    public bool IsFollowed { get; private set; }

    protected override void OnEnabled() => listeners.Add<TriggerLoadObjCity>(load =>
    {
        if (load.cityObjectId == HelperCity.GetPlayerCarAnimationPosition(playerCarPosition) && car.OrNone() is null)
        {
            IsFollowed = true;
            StartRoutine(Haul());
        }
    }).Add<TriggerLoadScene>(_ => StopEngine()).Add<OnTap>(tap => isTapped |= !tap.isPointerOverUIObject).Add<OnStartClick>(touch => looksElsewhere |= !touch.isPointerOverUIObject);

    protected override void OnDisabled()
    {
        listeners.RemoveAll();
        IsFollowed = false;
        if (car.OrNone() is not { } left)
            return;
        RightOfWay.Release(World);
        StopEngine();
        // nobody drives it on: the next one begins its own way
        World.Tweens.Kill(carParent);
        left.Destroy();
        car = null;
    }

    IEnumerator Haul()
    {
        looksElsewhere = false;
        // it comes onto a road that others drive on
        carParent.SetActive(false);
        var loading = HelperCity.LoadModelAndAwait(CityCars.SelectedAddress, carParent);
        yield return new WaitUntil(() => loading.IsCompleted);
        if (loading.Result is not { } loaded)
        {
            IsFollowed = false;
            yield break;
        }
        car = loaded;
        car.GetInBranch<ModelView>()?.State = Loaded;
        var way = new Path3(path);
        carParent.Position = way.At(0);
        RightOfWay.Reserve(World, way);
        yield return new WaitSeconds(delayToMoveAfterExitAuction);
        yield return WaitForLane();
        carParent.SetActive(true);
        EnableCam();
        isTapped = false;
        Send(new TriggerAudio(enterMapSound));
        yield return Drive(way);
        RightOfWay.Release(World);
        Send(new TriggerAudio(parkSound));
        var leaves = World.Time.Now + delayToGoBack + (HelperCore.CheckTutorial(TutorialStageType.FirstAuction) ? LongerInTutorial : 0);
        yield return new WaitUntil(() => Follow() && World.Time.Now >= leaves);
        DisableCam();
        IsFollowed = false;
        car.GetInBranch<ModelView>()?.State = "";
        OnDoGoToStorageCompleteEvent?.Invoke();
        RightOfWay.Reserve(World, way);
        yield return WaitForLane();
        yield return Drive(new Path3([.. path.Reverse()]));
        RightOfWay.Release(World);
        car?.Destroy();
        car = null;
        OnDoGoBackFromStorageCompleteEvent?.Invoke();
    }

    /// <summary>Whoever has broken down there doesn't hold the finds up.</summary>
    IEnumerator WaitForLane()
    {
        var latest = World.Time.Now + MostPatience;
        yield return null;
        yield return new WaitUntil(() => RightOfWay.IsFree(World) || World.Time.Now > latest);
    }

    IEnumerator Drive(Path3 way)
    {
        Send(new TriggerAudio(engineSound));
        var drive = new PathTween(carParent, way) { Seconds = moveDuration, Ease = Ease.SineInOut, LookAhead = LookAhead };
        yield return new WaitUntil(() => Follow() && drive.IsDone);
        StopEngine();
    }

    void StopEngine() => Send(new TriggerAudio(engineSound, mustStop: true));

    bool IsSeenFromIt => (cameras = cameras.OrNone() ?? World.Scenes.Find<CameraManager>())?.activeSecondaryVirtualCamera == virtualCamera;

    /// <summary>Lets the player see what he has brought home; whoever touches the city goes on at once, and whoever has touched it already stays there.</summary>
    public void EnableCam()
    {
        if (virtualCamera is not null && CitySelectSystem.AcceptsTaps && (!looksElsewhere || HelperCore.HasTutorial()))
            Send(new TriggerChangeSecondaryVirtualCamera(virtualCamera));
    }

    /// <summary>Back in the city, the player sees where his finds go next.</summary>
    public void DisableCam()
    {
        if (!IsSeenFromIt)
            return;
        if (Find(BuildingType.DEPOSIT) is { } storage && Find(BuildingType.PAWNSHOP) is { } shop)
        {
            var half = (shop.Object.Position - storage.Object.Position) / 2;
            Send(new TriggerCameraFocusPosition(storage.Object, offsetPosition: new(half.X, half.Z), imediate: true));
        }
        HelperCity.ReturnCameraToCity();

        static BuildingView? Find(BuildingType type) => Containers.Get<RuntimeCityReferencesScriptable>().Data.BuildingsView.Find(view => view.GetBuildingType() == type);
    }

    /// <summary>A tap lets the camera go, and the car drives on alone.</summary>
    bool Follow()
    {
        if (isTapped && !HelperCore.HasTutorial())
            DisableCam();
        isTapped = false;
        IsFollowed &= IsSeenFromIt;
        return true;
    }
}
