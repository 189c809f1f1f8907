namespace Vantor;

/// <summary>A parking spot in the city where the player can show a vehicle that they have assembled.</summary>
public class ParkingSpotView : Component
{
    const float PinHeight = 2.6f;

    /// <summary>The factor by which vehicles are enlarged on a parking spot. Without it, they would be as small as other items.</summary>
    const float VehicleScale = 3.6f;

    /// <summary>
    /// The <c>size</c> value of cars in the item database. A vehicle with a higher value is shown larger than a car, and one with a lower value smaller.
    /// </summary>
    const float CarItemSize = 15;

    public string id = "";

    /// <summary>How many seconds the view takes to move to <see cref="camera"/>.</summary>
    public float cameraTime = 0.3f;

    public float timeWaitEndFeedback = 0.3f;
    public VirtualCamera? camera;
    public PlayAudioData unlockLotSound = new() { audioClip = AudioList.BUILDING_CONSTRUCT };

    readonly Listeners listeners = new();
    FeedbacksSystem startEditModelFeedback = null!, endEditModelFeedback = null!;
    ModelView ground = null!;
    ModelView? selectedObjects, vehicle;
    SceneObject? pin;
    string pinIcon = "", modelPrefix = "";

    public ParkingSpotData? parkingSpotData { get; private set; }

    /// <summary>The save data of this parking spot; null if the player hasn't bought it.</summary>
    public ParkingSpotSaveData? parkingSpotSaveData { get; private set; }

    /// <summary>Creates a parking spot for one type of vehicle. The player can't tap it until <see cref="Fill"/> is called.</summary>
    public static ParkingSpotView Build(SceneObject parent, string id, FrameType vehicleType, Vector3 position, float angle)
    {
        var modelPrefix = vehicleType switch { FrameType.WATERCRAFT => "mooring", FrameType.AIRCRAFT => "airfield", _ => "parking" };
        var spot = new SceneObject(id, parent) { LocalPosition = position, LocalEulerAngles = new(0, angle, 0), Layer = (int)LayerType.PARKING_SPOT };
        spot.Add<BoxCollider>(static box =>
        {
            box.Centre = new(0, 0.8f, 0);
            box.Size = new(4, 1.6f, 6);
            box.Enabled = false;
        });
        var closeUp = new SceneObject("close-up", spot)
        {
            LocalPosition = new(-8.8f, 8.6f, 16.4f),
            LocalRotation = Maths.DirectionToRotation(new(8.8f, -7.6f, -16.4f)),
        };
        closeUp.SetActive(false);
        var middle = new SceneObject("middle", spot) { LocalPosition = new(0, 1, 0) };
        return spot.Add<ParkingSpotView>(view =>
        {
            view.id = id;
            view.modelPrefix = modelPrefix;
            view.camera = closeUp.Add<VirtualCamera>(camera =>
            {
                camera.Priority = 10;
                camera.FollowedObject = middle;
            });
            view.ground = spot.Add<ModelView>(model =>
            {
                model.ModelName = $"{modelPrefix}_locked";
                model.CastsShadow = false;
            });
            view.startEditModelFeedback = spot.AddFeedbackEffects(new ParticlesFeedback(spot, BuildingFeedbackFactory.ConstructionDust));
            view.endEditModelFeedback = spot.AddFeedbackEffects(new ParticlesFeedback(spot, ParticleStyle.Confetti));
        });
    }

    protected override void OnCreated() => listeners.Add<TriggerChangePage>(change =>
    {
        if (change.pageState == CityPages.Main)
            SetPin();
    }).Add<OnPlayerDataChanged>(_ =>
    {
        // update the pin if the parking spot may now be for sale, or if the player has gained or lost the money for it
        if (pin is null || pin.IsActiveSelf && pinIcon == (CheckCosts() ? "lock_white" : "sc"))
            SetPin();
    });

    protected override void OnDestroyed() => listeners.RemoveAll();

    public string GetParkingSpotId() => id;

    /// <summary>Returns the name of the model that the parking spot has after the player has bought it.</summary>
    public string GetOwnedSpotModelName() => $"{modelPrefix}_open";

    public ParkingSpotData? GetSettingsData() => parkingSpotData;

    public ParkingSpotSaveData? GetSaveData() => parkingSpotSaveData;

    public CostData[] GetCosts() => parkingSpotData?.costs ?? [];

    public RequirementData[] GetRequirements() => parkingSpotData?.requirements ?? [];

    public bool CheckRequirements() => GameData.PlayerStatus.CheckRequirements(GetRequirements());

    public bool CheckCosts() => GameData.Wallet.CheckCosts(GetCosts());

    /// <summary>Sets the parking spot's settings and its save data. The save data is null if the player hasn't bought the parking spot.</summary>
    public void Fill(ParkingSpotData parkingSpotData, ParkingSpotSaveData? parkingSpotSaveData)
    {
        this.parkingSpotData = parkingSpotData;
        this.parkingSpotSaveData = parkingSpotSaveData;
        SetPin();
        SetParkingSpotActive(true);
        if (parkingSpotSaveData is not null)
            UnlockSpot(false);
    }

    public void UpdateSaveData(List<ParkingSpotSaveData>? parkingSpotsSaveData)
    {
        if (parkingSpotsSaveData is not null && parkingSpotData is not null)
            parkingSpotSaveData = parkingSpotsSaveData.Find(spot => spot.id == id);
    }

    public void SetParkingSpotActive(bool active) => Object.Get<BoxCollider>()!.Enabled = active;

    public void ShowSelected(bool selected)
    {
        if (!selected && selectedObjects is null)
            return;
        selectedObjects ??= new SceneObject("selected", Object).Add<ModelView>(static view => view.ModelName = "parking_mark");
        selectedObjects.IsVisible = selected;
    }

    // --- pins

    /// <summary>Shows a pin that tells what the player can do here: buy the parking spot, or park a vehicle. Hides the pin if there is nothing to do.</summary>
    public void SetPin()
    {
        HideAllPinsPin();
        if (GameData.Player.isVisitingCity || parkingSpotData is null)
            return;

        if (parkingSpotSaveData is null && CheckRequirements())
            ShowPin(CheckCosts() ? "sc" : "lock_white");
        else if (parkingSpotSaveData?.HasItem() == false)
            ShowPin("plus");
    }

    void ShowPin(string icon)
    {
        if (icon != pinIcon)
        {
            pin?.Destroy();
            pin = FloatingSignCanvas.AddSign(Object, PinHeight);
            CityPinFactory.CreatePin(pin, icon,
                icon == "sc" ? ButtonStyle.Primary : icon == "plus" ? ButtonStyle.Navigation : ButtonStyle.Disabled, OnTapParkingSpot, 38);
            pinIcon = icon;
        }

        pin!.SetActive(true);
        FloatingSignCanvas.RequestPositionUpdate(pin);
    }

    public void HideAllPinsPin() => pin?.SetActive(false);

    // --- vehicle

    void ShowSpot(bool show)
    {
        ground.ModelName = show ? GetOwnedSpotModelName() : $"{modelPrefix}_locked";
        UpdateModelItem();
    }

    /// <summary>Shows the parked vehicle in its proper size, or nothing if the parking spot is empty.</summary>
    public void UpdateModelItem()
    {
        var isParked = parkingSpotSaveData?.HasItem() == true;
        if (isParked)
        {
            vehicle ??= new SceneObject("vehicle", Object) { LocalPosition = new(0, 0.05f, 0), LocalEulerAngles = new(0, 90, 0) }.Add<ModelView>();
            vehicle.ModelName = parkingSpotSaveData!.vehicle!.itemConfigId;
            vehicle.Object.LocalScale =
                GameData.Get<SettingsCityParkingSpotsScriptable>().GetFrameTypeItemScale(parkingSpotData?.type ?? FrameType.VEHICLE) * VehicleScale
                * (GameData.Items.GetItemById(vehicle.ModelName)?.Data.size ?? CarItemSize) / CarItemSize;
        }

        vehicle?.IsVisible = isParked;
    }

    // --- a purchase

    /// <summary>Moves the camera to the parking spot and plays a sound. Dust is shown there until the server has answered the purchase request.</summary>
    public void StartUnlockLotFeedback()
    {
        HelperCore.ShowSecondaryCamera(camera, screenPosition: new(0.5f), secondsUntilArrival: cameraTime);
        Send(new TriggerAudio(unlockLotSound));
        startEditModelFeedback.PlayFeedbacks();
    }

    /// <summary>Hides the dust and moves the camera back to the city, because the purchase of the parking spot has failed.</summary>
    public void CancelUnlockLotFeedback()
    {
        startEditModelFeedback.StopFeedbacks();
        AfterEndFeedback();
        GameData.CityAnimation.SetDoingFeedback(false);
    }

    public void UnlockSpot(bool doFeedback)
    {
        ShowSpot(false);
        if (doFeedback)
            StartRoutine(Unlock());
        else
            ShowSpot(true);
    }

    IEnumerator Unlock()
    {
        var doing = GameData.CityAnimation;
        doing.SetDoingFeedback(true);
        startEditModelFeedback.StopFeedbacks();
        endEditModelFeedback.PlayFeedbacks();
        ShowSpot(true);
        yield return new WaitSeconds(timeWaitEndFeedback);
        AfterEndFeedback();
        doing.SetDoingFeedback(false);
    }

    protected virtual void AfterEndFeedback()
    {
        HelperCore.ReturnToMainCamera();
        Send(new TriggerChangePage(CityPages.Main));
        GameData.City.SetCityBuildingStatus(CityBuildingStatus.FREE);
    }

    public void OnTapParkingSpot()
    {
        if (!ScenePages.HasPage(CityPages.ParkingSpot))
            return;
        GameData.City.SetSelectedParkingSpot(this);
        Send(new TriggerChangePage(CityPages.ParkingSpot));
    }
}
