namespace Vantor;

/// <summary>
/// Finds the building or object that the player has tapped in the city, and opens it. Other code can also open buildings, lots and parking spots through
/// events.
/// </summary>
public sealed class CitySelectSystem : Component
{
    /// <summary>Marks models of buildings that the game doesn't have yet. A tap on them opens the "coming soon" popup.</summary>
    public const string BUILDING_COMING_SOON_TAG = "BuildingComingSoon";

    static readonly int tappableLayers = HelperRaycast.GetLayerMask(
        [LayerType.BUILDING, LayerType.LOTS, LayerType.INTERACTABLE_OBJ, LayerType.PARKING_SPOT, LayerType.NOTIFICATIONS]);

    static readonly int parkingSpotLayer = HelperRaycast.GetLayerMask([LayerType.PARKING_SPOT]);

    /// <summary>Half the width of a fingertip, as a fraction of the screen's height.</summary>
    const float FingerReach = 0.025f;

    /// <summary>
    /// Seconds after which the city accepts taps again even if an animated sequence hasn't ended. All sequences are shorter, so there must be an error.
    /// </summary>
    const float MaxBlockedSeconds = 15;

    static readonly Vector2[] directionsAroundFinger = [Vector2.UnitX, -Vector2.UnitX, Vector2.UnitY, -Vector2.UnitY];

    readonly Listeners listeners = new();

    /// <summary>
    /// The only building or object that the player may tap during a tutorial; null if everything can be tapped. Becomes null when the player taps it.
    /// </summary>
    OnlyOpenBuildingData? onlyOpenBuildingData;

    /// <summary>How long the city has ignored taps, although the player could expect an answer.</summary>
    float blockedSeconds;

    static bool IsVisiting => GameData.Player.isVisitingCity;

    /// <summary>Whether the city plays an animated sequence, or has a selected building or object. The player can't open anything else then.</summary>
    static bool IsBusy => GameData.CityAnimation.IsRunning || GameData.City.HasSelectedSomething();

    /// <summary>Whether the player can tap buildings and other objects of the city, and the signs above them.</summary>
    public static bool AcceptsTaps => !IsBusy && !GameData.Get<RuntimePagesDelayStateScriptable>().Data.pagesDelayState;

    protected override void OnCreated()
    {
        listeners.Add<OnWorldTap>(tap => HandleTap(tap.screenPosition));
        listeners.Add<TriggerOnlyOpenTypeBuilding>(command => RestrictTaps(command.onlyOpenBuildingData));
        listeners.Add<TriggerOpenBuilding>(OnTriggerOpenBuilding);
        listeners.Add<TriggerOpenLot>(OnTriggerOpenLot);
        listeners.Add<TriggerOpenParkingSpot>(OnTriggerOpenParkingSpot);
        listeners.Add<TriggerChangePage>(OnPageChanged);
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    /// <summary>Allows the player to tap only one kind of building or object. A restriction without a kind allows all taps again.</summary>
    void RestrictTaps(OnlyOpenBuildingData? restriction)
    {
        var allowsEverything = restriction is { onlyOpenTypeBuilding: BuildingType.NONE, onlyOpenTypeInteractable: CityInteractableObjectType.NONE };
        onlyOpenBuildingData = allowsEverything ? null : restriction;
    }

    /// <summary>Ends the close-up of a building when the player returns to the city's page, or opens a page that covers the city.</summary>
    void OnPageChanged(TriggerChangePage change)
    {
        // during an animated sequence, the building stays selected and the camera stays there
        if (GameData.CityAnimation.IsRunning)
            return;

        if (CityPages.IsCityMainPage(change.pageState) && GameData.City.HasSelectedSomething())
        {
            GameData.City.ClearSelection();
            EndCloseUp();
            return;
        }

        var isCityCovered = IsActiveAndEnabled && ScenePages.CoversCity(change.pageState);
        if (isCityCovered)
            EndCloseUp();
    }

    /// <summary>Makes the city accept taps again if an error has made it ignore them for too long.</summary>
    protected override void OnStep()
    {
        var isBlocked = IsBusy && CityPages.IsCityMainPageOpen && World.Cameras.IsWorldVisible;
        if (!isBlocked)
        {
            blockedSeconds = 0;
            return;
        }

        // don't count the time while a request is running, because its answer can take long
        if (!WebRequestController.Instance.IsIdle)
            return;

        blockedSeconds += World.Time.DeltaSeconds;
        if (blockedSeconds > MaxBlockedSeconds)
            UnblockTaps();
    }

    /// <summary>Logs what has blocked the taps, and ends it.</summary>
    void UnblockTaps()
    {
        var reason = GameData.CityAnimation.IsRunning
            ? $"the animated sequence of {GameData.CityAnimation.startedByMethod} hasn't ended"
            : $"{GameData.City.SelectedComponent} has stayed selected";
        Log.Error($"The city has ignored taps for too long: {reason}");

        GameData.CityAnimation.AllowTaps();
        GameData.City.ClearSelection();
        EndCloseUp();
    }

    /// <summary>Moves the camera back to the city if it shows a single building.</summary>
    void EndCloseUp()
    {
        if (World.Scenes.Find<CameraManager>()?.activeSecondaryVirtualCamera is not null)
            BuildingView.ReturnCameraToCity();
    }

    // --- taps

    /// <summary>Opens the building or object that the player has tapped, unless a tutorial forbids it.</summary>
    void HandleTap(Vector2 pixel)
    {
        if (IsBusy)
            return;

        var tappedObject = FindTappedObject(pixel);
        if (tappedObject is null || !IsClickable(tappedObject))
            return;

        switch ((LayerType)tappedObject.Layer)
        {
            case LayerType.NOTIFICATIONS:
                tappedObject.GetInParents<Sprite2DButton>()?.OnPointerClick();
                break;
            case LayerType.BUILDING:
                TapBuilding(tappedObject);
                break;
            case LayerType.INTERACTABLE_OBJ:
                TapInteractableObject(tappedObject);
                break;
            case LayerType.PARKING_SPOT:
                tappedObject.GetInParents<ParkingSpotView>()?.OnTapParkingSpot();
                break;
            case LayerType.LOTS:
                TapLot(tappedObject);
                break;
        }
    }

    /// <summary>Returns whether the player may tap this object. A tutorial can allow only a few objects.</summary>
    static bool IsClickable(SceneObject cityObject)
    {
        var onlyClickableObjects = GameData.City.onlyClickableCityObjects;
        return onlyClickableObjects.Count == 0 || onlyClickableObjects.Contains(cityObject);
    }

    /// <summary>Returns the object that the player has tapped. A tap on a building's lot, or just beside a building, counts as a tap on the building.</summary>
    SceneObject? FindTappedObject(Vector2 pixel)
    {
        var visibleObject = HelperRaycast.FindVisibleObject(World.Cameras, pixel, tappableLayers);

        // the tap may have narrowly missed a building, or a boat on a parking spot
        if (visibleObject is null)
            return FindBuildingNear(pixel) ?? FindParkingSpotOfBoat(pixel);

        var lot = visibleObject.GetInParents<LotView>();
        var buildingOnLot = lot is null ? null : FindBuildingOnLot(lot);
        return buildingOnLot ?? visibleObject;
    }

    /// <summary>Returns the model of the building or statue on a lot. Null if the lot is empty, or if the model isn't loaded.</summary>
    static SceneObject? FindBuildingOnLot(LotView lot)
    {
        var building = GameData.City.BuildingsView.Concat(GameData.City.StatueBuildingsView)
            .FirstOrDefault(view => view.GetLotId() == lot.GetId());
        return building?.modelComponent.NullIfDestroyed()?.Object;
    }

    /// <summary>Returns a building that lies so near to this pixel that the player's fingertip touches it.</summary>
    SceneObject? FindBuildingNear(Vector2 pixel)
    {
        var reachInPixels = FingerReach * World.Ui.ScreenSizeInPixels.Y;
        foreach (var direction in directionsAroundFinger)
        {
            var nearbyObject = HelperRaycast.FindVisibleObject(World.Cameras, pixel + direction * reachInPixels, tappableLayers);
            if (nearbyObject?.Layer == (int)LayerType.BUILDING)
                return nearbyObject;
        }

        return null;
    }

    /// <summary>Returns the parking spot of a boat if the tap went through a gap in its model. The spot's collider has no gaps.</summary>
    SceneObject? FindParkingSpotOfBoat(Vector2 pixel)
    {
        var parkingSpot = HelperRaycast.GetWorldHit(World.Cameras.GetRay(pixel), parkingSpotLayer)?.hitObject;
        var canBeTapped = parkingSpot is not null && !InteractionManager.Instance.IsBlocked(parkingSpot);
        return canBeTapped ? parkingSpot : null;
    }

    /// <summary>
    /// Returns the building that a tap at this pixel would open, even if the city accepts no taps now. Null if there is none, or if a tutorial restricts taps.
    /// </summary>
    public BuildingView? FindBuildingAt(Vector2 pixel)
    {
        var areTapsRestricted = onlyOpenBuildingData is not null || GameData.City.onlyClickableCityObjects.Count > 0;
        if (areTapsRestricted)
            return null;

        // a sign covers what is behind it, even if it doesn't belong to a building
        var objectOfSign = FloatingSignCanvas.FindSignTarget(World, pixel);
        if (objectOfSign is not null)
            return objectOfSign.Get<UIBuildingView>()?.buildingView;

        var tappedObject = FindTappedObject(pixel);
        var isBuilding = tappedObject?.Layer == (int)LayerType.BUILDING && tappedObject.Tag != BUILDING_COMING_SOON_TAG;
        return isBuilding ? FindBuildingOfModel(tappedObject!) : null;
    }

    static BuildingView? FindBuildingOfModel(SceneObject model) => model.GetInParents<BuildingModelComponent>()?.GetBuildingView();

    /// <summary>
    /// Returns whether the player may tap the signs above this building. Tutorials can forbid it. Call this only for a real tap, because it can end the
    /// restriction.
    /// </summary>
    public bool CanTapSign(BuildingView view)
    {
        var model = view.modelComponent.NullIfDestroyed();
        var isModelClickable = model is null ? GameData.City.onlyClickableCityObjects.Count == 0 : IsClickable(model.Object);
        return isModelClickable && DoesTutorialAllowTap(view);
    }

    void TapBuilding(SceneObject model)
    {
        // null for models without a function, such as the clock tower
        var building = FindBuildingOfModel(model);
        var isTapAllowed = building is null || DoesTutorialAllowTap(building);
        if (!isTapAllowed)
            return;

        var isComingSoon = model.Tag == BUILDING_COMING_SOON_TAG;
        if (isComingSoon)
            Send(new TriggerOpenPopup(ComingSoonPopup.PageName));
        else
            building?.OnTapBuilding();
    }

    void TapInteractableObject(SceneObject tappedObject)
    {
        var cityObject = tappedObject.GetInParents<BaseCityObjectComponent>();
        if (cityObject is null || cityObject.GetCityInteractableObjectType() == CityInteractableObjectType.NONE)
            return;

        if (DoesTutorialAllowTap(cityObject))
            cityObject.OnTapInteractableObj();
    }

    void TapLot(SceneObject tappedObject)
    {
        // a tutorial that waits for a tap on a certain building or object allows no taps on lots
        var isTutorialWaiting = onlyOpenBuildingData is not null;
        if (!IsVisiting && !isTutorialWaiting)
            tappedObject.GetInParents<LotView>()?.OnTapLot();
    }

    /// <summary>Returns whether a tutorial allows the tap on this building. If the tutorial has waited for this tap, it allows all taps from now on.</summary>
    bool DoesTutorialAllowTap(BuildingView building) => CheckOnlyOpenTypeBuilding(building, cityObject: null);

    /// <summary>Does the same for an object that isn't a building.</summary>
    bool DoesTutorialAllowTap(BaseCityObjectComponent cityObject) => CheckOnlyOpenTypeBuilding(view: null, cityObject);

    /// <summary>
    /// Returns whether a tutorial allows this tap. While a tutorial waits until the player opens a certain building or object, it forbids all other taps. The
    /// awaited tap ends this restriction.
    /// </summary>
    /// <param name="view">The tapped building; null for other objects and lots.</param>
    /// <param name="cityObject">The tapped object; null for buildings and lots.</param>
    public bool CheckOnlyOpenTypeBuilding(BuildingView? view, BaseCityObjectComponent? cityObject)
    {
        if (onlyOpenBuildingData is not { } restriction)
            return true;

        var isExpectedTap = IsExpectedTap(view, cityObject, restriction);
        if (isExpectedTap)
            AllowAllTaps();
        return isExpectedTap;
    }

    void AllowAllTaps() => onlyOpenBuildingData = null;

    static bool IsExpectedTap(BuildingView? view, BaseCityObjectComponent? cityObject, OnlyOpenBuildingData restriction)
    {
        var isWaitingForBuilding = restriction.onlyOpenTypeBuilding != BuildingType.NONE;
        if (isWaitingForBuilding)
            return view is not null && IsExpectedBuilding(view, restriction);

        return cityObject?.GetCityInteractableObjectType() == restriction.onlyOpenTypeInteractable;
    }

    /// <summary>Returns whether a building has the expected type and, if the restriction also names them, the expected status and id.</summary>
    static bool IsExpectedBuilding(BuildingView view, OnlyOpenBuildingData restriction)
    {
        var hasExpectedStatus = restriction.buildingStatus == BuildingStatus.NONE || view.GetBuildingStatus() == restriction.buildingStatus;
        var hasExpectedId = string.IsNullOrEmpty(restriction.buildingConfigId) || view.GetSettingBuildingId() == restriction.buildingConfigId;
        return view.GetBuildingType() == restriction.onlyOpenTypeBuilding && hasExpectedStatus && hasExpectedId;
    }

    // --- commands

    /// <summary>Opens the building that an event names, after the camera has moved there if this is wanted.</summary>
    void OnTriggerOpenBuilding(TriggerOpenBuilding open)
    {
        if (IsBusy)
        {
            OpenCityPageIfNoneIsOpen();
            return;
        }

        var building = FindRequestedBuilding(open);
        if (building is null)
        {
            Send(new TriggerChangePage(CityPages.Main));
            return;
        }

        // decides whether OpenBuilding takes the player into the building, or only opens its menu in the city
        GameData.City.SetEnterBuildingDirectly(open.enterBuildingDirectly);
        if (!open.moveCamera)
        {
            OpenBuilding(building);
            return;
        }

        // the building is already selected while the camera moves
        GameData.City.SelectBuilding(building);
        // the camera flies on into the building without stopping in front of it
        const float enteringDistance = 25;
        MoveCamera(building, onArrived: OpenAfterMove, open.enterBuildingDirectly ? enteringDistance : BaseCameraController.MIN_CALLBACK_DISTANCE);
    }

    static BuildingView? FindRequestedBuilding(TriggerOpenBuilding open)
    {
        if (!string.IsNullOrEmpty(open.playerBuildingId))
            return GameData.City.GetBuildingViewByPlayerBuildingId(open.playerBuildingId);
        if (open.buildingType != BuildingType.NONE)
            return GameData.City.GetBuildingViewByType(open.buildingType);
        return null;
    }

    /// <summary>Opens the building that the camera has reached. If it has income to collect, only shows it.</summary>
    static void OpenAfterMove(BuildingView building)
    {
        // opening the building's menu would collect the income; entering the building directly doesn't
        var wouldCollectIncome = !GameData.City.enterBuildingDirectly && (building.CanCollect() || building.doingPreCollect);
        if (wouldCollectIncome)
        {
            GameData.City.DeselectBuilding();
            GameData.City.ResetEnterBuildingDirectly();
            HelperCity.GoToCityPage();
            return;
        }

        // visitors can't select buildings
        if (IsVisiting)
            GameData.City.DeselectBuilding();
        OpenBuilding(building);
    }

    /// <summary>Does the same as a tap on the building.</summary>
    static void OpenBuilding(BuildingView building)
    {
        building.OnTapBuilding();
        GameData.City.ResetEnterBuildingDirectly();
        OpenCityPageIfNothingOpened();
    }

    void OnTriggerOpenLot(TriggerOpenLot open) =>
        OpenObject(GameData.City.GetLotView(open.lotId), open.moveCamera, static lot => lot.OnTapLot());

    void OnTriggerOpenParkingSpot(TriggerOpenParkingSpot open) =>
        OpenObject(GameData.City.GetParkingSpotView(open.parkingSpotId), open.moveCamera, static spot => spot.OnTapParkingSpot());

    /// <summary>Opens a lot or a parking spot, after the camera has moved there if this is wanted.</summary>
    void OpenObject<T>(T? place, bool moveCamera, Action<T> open) where T : Component
    {
        if (IsBusy || place is null)
            OpenCityPageIfNoneIsOpen();
        else if (moveCamera)
            MoveCamera(place, onArrived: OpenPlace);
        else
            OpenPlace(place);

        void OpenPlace(T target)
        {
            open(target);
            OpenCityPageIfNothingOpened();
        }
    }

    /// <summary>Moves the camera to an object and then runs the action. Until then, the city ignores taps.</summary>
    void MoveCamera<T>(T place, Action<T> onArrived, float arrivalDistance = BaseCameraController.MIN_CALLBACK_DISTANCE) where T : Component
    {
        // an empty page takes the place of the open one, so that the player sees the city
        Send(new TriggerChangePage(CityPages.EmptyPage));
        EndCloseUp();

        var cityAnimation = GameData.CityAnimation;
        cityAnimation.BlockTaps();
        Send(new TriggerCameraFocusPosition(place.Object, OnCameraArrived, callbackDistance: arrivalDistance));

        void OnCameraArrived()
        {
            cityAnimation.AllowTaps();

            // the city can have been closed during the movement
            if (!IsActiveAndEnabled)
                return;

            if (place.IsDestroyed)
                HelperCity.GoToCityPage();
            else
                onArrived(place);
        }
    }

    static void OpenCityPageIfNothingOpened()
    {
        // a building, lot or parking spot that has been opened is selected, and keeps the city busy
        if (!IsBusy)
            OpenCityPageIfNoneIsOpen();
    }

    /// <summary>Call this if a building, lot or parking spot couldn't be opened, so that the player doesn't see the city without a page.</summary>
    static void OpenCityPageIfNoneIsOpen()
    {
        if (CityPages.IsNoPageOpen)
            HelperCity.GoToCityPage();
    }
}
