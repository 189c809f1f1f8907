namespace Vantor;

/// <summary>A parking spot in the city where the player can show a vehicle that they have assembled.</summary>
public class ParkingSpotView : Component
{
    const float PinHeight = 0.2f;

    /// <summary>The factor by which vehicles are enlarged on a parking spot. Without it, they would be as small as other items.</summary>
    const float VehicleScale = 3.6f;

    /// <summary>The size of a vehicle where its card disappears, as a fraction of its proper size.</summary>
    const float SmallVehicleFactor = 0.3f;

    /// <summary>The height in metres at which a new vehicle appears, and the seconds in which it grows, falls and then bounces.</summary>
    const float FallHeight = 1.6f, GrowSeconds = 0.2f, FallSeconds = 0.4f, BounceSeconds = 0.45f;

    /// <summary>Seconds in which a vehicle flies back to the player's other vehicles when it is taken away.</summary>
    const float VehicleReturnSeconds = 0.6f;

    /// <summary>Seconds in which the view moves from a parking spot back to the city.</summary>
    const float SecondsToCityView = 1.2f;

    static readonly Vector3 vehiclePosition = new(0, 0.05f, 0);

    /// <summary>Confetti that jumps up from the parking spot. It stays low, because it would seem to be above the next spot otherwise.</summary>
    static readonly ParticleStyle purchaseConfetti = ParticleStyle.Confetti with
    {
        LifetimeSeconds = 1.6f,
        StartArea = new(3, 0, 5),
        Speed = new(0, 3.6f, 0),
        SpeedSpread = new(0.8f, 1.4f, 0.8f),
        SizeOverTime = new(1.8f, 1.8f, 0.8f),
    };

    /// <summary>
    /// The <c>size</c> value of cars in the item database. A vehicle with a higher value is shown larger than a car, and one with a lower value smaller.
    /// </summary>
    const float CarItemSize = 15;

    /// <summary>The icons of the pins: the player can buy the parking spot, doesn't have enough money for it, or can park a vehicle there.</summary>
    const string BuyIcon = "sc", TooExpensiveIcon = "lock_white", ParkIcon = "plus";

    public string id = "";

    /// <summary>How many seconds the view takes to move to <see cref="camera"/>.</summary>
    public float cameraTime = 0.3f;

    /// <summary>Seconds for which the camera stays at a parking spot that the player has just bought, after the dust has cleared away.</summary>
    public float timeWaitEndFeedback = 1.3f;
    public VirtualCamera? camera;
    public PlayAudioData unlockLotSound = new() { audioClip = AudioList.BUILDING_CONSTRUCT };

    readonly Listeners listeners = new();

    /// <summary>The effects that play while the server processes a purchase.</summary>
    FeedbacksSystem startEditModelFeedback = null!;

    /// <summary>The effects of a successful purchase.</summary>
    FeedbacksSystem endEditModelFeedback = null!;
    ModelView ground = null!;
    ModelView? selectionMark, vehicle;

    /// <summary>The id of the vehicle that is flying back to the player's other vehicles, or null.</summary>
    public string? LeavingVehicleId => isVehicleLeaving && !IsDestroyed ? vehicle!.ModelName : null;

    bool isVehicleLeaving;
    SceneObject? pin;
    string pinIcon = "";

    /// <summary>The start of the names of the two ground models, such as "mooring".</summary>
    string modelPrefix = "";

    public ParkingSpotData? parkingSpotData { get; private set; }

    /// <summary>The save data of this parking spot; null if the player hasn't bought it.</summary>
    public ParkingSpotSaveData? parkingSpotSaveData { get; private set; }

    /// <summary>Creates a parking spot for one type of vehicle. The player can't tap it until <see cref="Fill"/> is called.</summary>
    public static ParkingSpotView Build(SceneObject parent, string id, FrameType vehicleType, Vector3 position, float angle)
    {
        var spot = new SceneObject(id, parent) { LocalPosition = position, LocalEulerAngles = new(0, angle, 0), Layer = (int)LayerType.PARKING_SPOT };
        AddTapArea(spot);
        var closeUpCamera = AddCloseUpCamera(spot, vehicleType);
        return spot.Add<ParkingSpotView>(view =>
        {
            view.id = id;
            view.modelPrefix = GetModelPrefix(vehicleType);
            view.camera = closeUpCamera;
            view.ground = new SceneObject("ground", spot).Add<ModelView>(model =>
            {
                model.ModelName = $"{view.modelPrefix}_locked";
                model.CastsShadow = false;
            });
            view.startEditModelFeedback = spot.AddFeedbackEffects(new ParticlesFeedback(spot, BuildingFeedbackFactory.ParkingSpotDust));
            view.endEditModelFeedback = spot.AddFeedbackEffects(new ParticlesFeedback(spot, purchaseConfetti));
        });
    }

    static string GetModelPrefix(FrameType vehicleType) => vehicleType switch
    {
        FrameType.WATERCRAFT => "mooring",
        FrameType.AIRCRAFT => "airfield",
        _ => "parking",
    };

    /// <summary>Adds the area in which the player can tap the parking spot. It is switched off at first.</summary>
    static void AddTapArea(SceneObject spot) => spot.Add<BoxCollider>(static box =>
    {
        box.Centre = new(0, 0.8f, 0);
        box.Size = new(4, 1.6f, 6);
        box.Enabled = false;
    });

    /// <summary>Adds a close-up camera, inactive at first, that looks at the parked vehicle.</summary>
    static VirtualCamera AddCloseUpCamera(SceneObject spot, FrameType vehicleType)
    {
        var middle = new SceneObject("middle", spot) { LocalPosition = new(0, 1, 0) };
        var fromMiddleToCamera = GetCloseUpCameraOffset(vehicleType);
        var cameraObject = new SceneObject("close-up", spot)
        {
            Position = middle.Position + fromMiddleToCamera,
            Rotation = Maths.DirectionToRotation(-fromMiddleToCamera),
        };
        cameraObject.SetActive(false);

        return cameraObject.Add<VirtualCamera>(camera =>
        {
            camera.Priority = 10;
            camera.FollowedObject = middle;
            camera.LeaveSeconds = SecondsToCityView;
        });
    }

    /// <summary>
    /// Returns where the close-up camera is, as seen from the vehicle. The city's camera looks to the north-east. The close-up has a similar direction, so that
    /// the view doesn't turn far between them, and no trees stand before the vehicle.
    /// </summary>
    static Vector3 GetCloseUpCameraOffset(FrameType vehicleType) => vehicleType switch
    {
        FrameType.WATERCRAFT => new(-17, 8, 7),
        FrameType.AIRCRAFT => new(2, 7.6f, 18.5f),
        _ => new(-17.5f, 8, 2.5f),
    };

    protected override void OnCreated() => listeners.Add<TriggerChangePage>(OnPageChanged).Add<OnPlayerDataChanged>(_ => UpdatePinForPlayer());

    protected override void OnDestroyed() => listeners.RemoveAll();

    void OnPageChanged(TriggerChangePage change)
    {
        if (change.pageState == CityPages.Main)
            SetPin();
    }

    /// <summary>Updates the pin if the parking spot may now be for sale, or if the player has gained or lost the money for it.</summary>
    void UpdatePinForPlayer()
    {
        // the pin stays hidden while the page about this parking spot is open
        if (GameData.City.SelectedParkingSpot == this)
            return;

        var outdatedIcon = CheckCosts() ? TooExpensiveIcon : BuyIcon;
        if (pin is null || pin.IsActiveSelf && pinIcon == outdatedIcon)
            SetPin();
    }

    public string GetParkingSpotId() => id;

    /// <summary>Returns the name of the model that the parking spot has after the player has bought it.</summary>
    public string GetOwnedSpotModelName() => $"{modelPrefix}_open";

    public ParkingSpotData? GetSettingsData() => parkingSpotData;

    public ParkingSpotSaveData? GetSaveData() => parkingSpotSaveData;

    public CostData[] GetCosts() => parkingSpotData?.costs ?? [];

    public RequirementData[] GetRequirements() => parkingSpotData?.requirements ?? [];

    public bool CheckRequirements() => GameData.PlayerStatus.CheckRequirements(GetRequirements());

    public bool CheckCosts() => GameData.Wallet.CheckCosts(GetCosts());

    /// <summary>Sets the parking spot's data, and lets the player tap it. The save data is null if the player hasn't bought the parking spot.</summary>
    public void Fill(ParkingSpotData parkingSpotData, ParkingSpotSaveData? parkingSpotSaveData)
    {
        this.parkingSpotData = parkingSpotData;
        this.parkingSpotSaveData = parkingSpotSaveData;
        SetPin();
        SetParkingSpotActive(true);
        if (parkingSpotSaveData is not null)
            UnlockSpot(doFeedback: false);
    }

    /// <summary>Takes the save data of this parking spot out of a list for all parking spots.</summary>
    public void UpdateSaveData(List<ParkingSpotSaveData>? parkingSpotsSaveData)
    {
        if (parkingSpotsSaveData is not null && parkingSpotData is not null)
            parkingSpotSaveData = parkingSpotsSaveData.Find(spot => spot.id == id);
    }

    /// <summary>Sets whether the player can tap the parking spot.</summary>
    public void SetParkingSpotActive(bool active) => Object.Get<BoxCollider>()!.Enabled = active;

    /// <summary>Shows or hides the mark of the selected parking spot. The mark is created when it is first needed.</summary>
    public void ShowSelected(bool selected)
    {
        if (!selected && selectionMark is null)
            return;

        selectionMark ??= new SceneObject("selected", Object).Add<ModelView>(static view => view.ModelName = "parking_mark");
        selectionMark.IsVisible = selected;
    }

    // --- pins

    /// <summary>Shows a pin that tells what the player can do here: buy the parking spot, or park a vehicle. Hides the pin if there is nothing to do.</summary>
    public void SetPin()
    {
        pin?.SetActive(false);
        if (GameData.Player.isVisitingCity || parkingSpotData is null)
            return;

        var isForSale = parkingSpotSaveData is null && CheckRequirements();
        var isEmpty = parkingSpotSaveData?.HasItem() == false;
        if (isForSale)
            ShowPin(CheckCosts() ? BuyIcon : TooExpensiveIcon);
        else if (isEmpty)
            ShowPin(ParkIcon);
    }

    /// <summary>Shows a pin with this icon above the parking spot. The pin is created anew only if its icon changes.</summary>
    void ShowPin(string icon)
    {
        if (icon != pinIcon)
        {
            var style = icon switch
            {
                BuyIcon => ButtonStyle.Primary,
                ParkIcon => ButtonStyle.Navigation,
                _ => ButtonStyle.Disabled,
            };
            pin?.Destroy();
            pin = FloatingSignCanvas.AddSign(Object, PinHeight);
            CityPinFactory.AddPin(pin, icon, style, OnTapParkingSpot, size: 38);
            pinIcon = icon;
        }

        pin!.SetActive(true);
        FloatingSignCanvas.RequestPositionUpdate(pin);
    }

    public void HideAllPinsPin() => pin?.SetActive(false);

    // --- vehicle

    /// <summary>Shows the parked vehicle in its proper size, or nothing if the parking spot is empty.</summary>
    /// <param name="listPixel">The place on the screen above the player's other vehicles. A vehicle that has been taken away flies there.</param>
    /// <param name="pictureWidth">The width in pixels of the vehicle's picture there. The vehicle shrinks to this size.</param>
    public void UpdateModelItem(Vector2 listPixel = default, float pictureWidth = 0)
    {
        if (parkingSpotSaveData?.HasItem() == true)
            ShowVehicle(parkingSpotSaveData.vehicle!.itemConfigId);
        else if (vehicle?.IsVisible == true)
            HideVehicle(vehicle, listPixel, pictureWidth);
    }

    /// <summary>Lets the vehicle fall onto the parking spot, unless it is already there.</summary>
    public void ShowVehicle(string itemId)
    {
        var isAlreadyShown = vehicle?.IsVisible == true && vehicle.ModelName == itemId && !isVehicleLeaving;
        if (isAlreadyShown)
            return;

        // without MovesConstantly, the shadow would appear only when the vehicle has stopped moving
        vehicle ??= new SceneObject("vehicle", Object) { LocalEulerAngles = new(0, 90, 0) }.Add<ModelView>(static view => view.MovesConstantly = true);
        World.Tweens.Kill(vehicle.Object);
        isVehicleLeaving = false;
        vehicle.ModelName = itemId;
        vehicle.IsVisible = true;
        var scale = GetVehicleScale(itemId);
        vehicle.Object.LocalScale = scale * SmallVehicleFactor;
        vehicle.Object.LocalPosition = vehiclePosition + new Vector3(0, FallHeight, 0);
        vehicle.Object.TweenScale(scale, GrowSeconds, Ease.QuadOut);
        vehicle.Object.TweenLocalPosition(vehiclePosition, FallSeconds, Ease.QuadIn).OnEnd = () =>
        {
            // the springs give way, and lift the vehicle again
            vehicle.Object.LocalScale = scale * new Vector3(1.1f, 0.7f, 1.1f);
            vehicle.Object.TweenScale(scale, BounceSeconds, Ease.BackOut);
        };
    }

    /// <summary>Lets the vehicle fly to the list of the player's other vehicles, and then hides it.</summary>
    void HideVehicle(ModelView vehicle, Vector2 listPixel, float pictureWidth)
    {
        World.Tweens.Kill(vehicle.Object);
        isVehicleLeaving = true;
        var start = vehicle.Object.Position;
        const float metresFromCamera = 10;
        var end = World.Cameras.GetRay(listPixel).GetPoint(metresFromCamera);
        var fullScale = vehicle.Object.LocalScale;

        // at the end, the vehicle is as large as its picture, which then replaces it
        var pixelsPerMetre = Vector2.Distance(World.Cameras.WorldToScreen(end).AsVector2(), World.Cameras.WorldToScreen(end + Vector3.UnitY).AsVector2());
        var vehicleSize = vehicle.WorldBounds.Size;
        var endFactor = pictureWidth / (MathF.Max(vehicleSize.X, vehicleSize.Z) * pixelsPerMetre);
        vehicle.Object.TweenValue(static () => 0, 1, ShowFlight, VehicleReturnSeconds, Ease.QuadInOut).OnEnd = () =>
        {
            vehicle.IsVisible = false;
            isVehicleLeaving = false;
        };

        void ShowFlight(float progress)
        {
            const float flightHeight = 2;
            var height = Maths.GetHopHeight(progress) * flightHeight;
            vehicle.Object.Position = Vector3.Lerp(start, end, progress) + new Vector3(0, height, 0);
            vehicle.Object.LocalScale = fullScale * float.Lerp(1, endFactor, progress);
        }
    }

    Vector3 GetVehicleScale(string itemId)
    {
        var vehicleType = parkingSpotData?.type ?? FrameType.VEHICLE;
        var typeScale = GameData.Get<SettingsCityParkingSpotsScriptable>().GetFrameTypeItemScale(vehicleType);
        var itemSize = GameData.Items.GetItemById(itemId)?.Data.size ?? CarItemSize;
        return typeScale * VehicleScale * itemSize / CarItemSize;
    }

    // --- a purchase

    /// <summary>Moves the camera to the parking spot and plays a sound. Dust is shown there until the server has answered the purchase request.</summary>
    public void StartUnlockLotFeedback()
    {
        var screenCentre = new Vector2(0.5f);
        HelperCore.ShowSecondaryCamera(camera, screenCentre, secondsUntilArrival: cameraTime);
        Send(new TriggerAudio(unlockLotSound));
        ShowDust();
    }

    void ShowDust() => startEditModelFeedback.PlayFeedbacks();

    void StopDust() => startEditModelFeedback.StopFeedbacks();

    void ThrowConfetti() => endEditModelFeedback.PlayFeedbacks();

    /// <summary>Hides the dust and moves the camera back to the city, because the purchase of the parking spot has failed.</summary>
    public void CancelUnlockLotFeedback()
    {
        StopDust();
        ReturnToCity();
    }

    /// <summary>Shows that the parking spot belongs to the player.</summary>
    /// <param name="doFeedback">Whether to play the effects for a parking spot that the player has just bought.</param>
    public void UnlockSpot(bool doFeedback)
    {
        UpdateModelItem();
        if (doFeedback)
            StartRoutine(CelebratePurchase());
        else
            ShowOwnGround();
    }

    void ShowOwnGround() => ground.ModelName = GetOwnedSpotModelName();

    IEnumerator CelebratePurchase()
    {
        GameData.CityAnimation.BlockTaps();

        yield return BuildingFeedbackFactory.HideInDust(Object, ground.Model.Bounds.Size, isSmall: true);
        ShowOwnGround();
        StopDust();
        yield return new WaitSeconds(BuildingFeedbackFactory.DustClearingSeconds);

        ThrowConfetti();
        SetPin();
        pin?.PlayTapFeedback();
        yield return new WaitSeconds(timeWaitEndFeedback);

        // when the close-up ends, the view of the whole city has the new parking spot in its middle
        Send(new TriggerCameraFocusPosition(Object, imediate: true));
        ReturnToCity();
    }

    void ReturnToCity()
    {
        AfterEndFeedback();
        GameData.CityAnimation.AllowTaps();
    }

    /// <summary>Returns the player to the city. Called when the effects of a purchase have ended, or when the purchase has failed.</summary>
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
