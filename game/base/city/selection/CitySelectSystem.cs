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

    static readonly Vector2[] fingerDirections = [Vector2.UnitX, -Vector2.UnitX, Vector2.UnitY, -Vector2.UnitY];

    readonly Listeners listeners = new();

    /// <summary>
    /// The only building or object that the player may tap during a tutorial; null if everything can be tapped. Becomes null when the player taps it.
    /// </summary>
    OnlyOpenBuildingData? onlyOpenBuildingData;

    float blockedSeconds;

    static bool IsVisiting => GameData.Player.isVisitingCity;

    /// <summary>Whether the city plays an animated sequence, or has a selected building or object. The player can't open anything else then.</summary>
    static bool IsBusy => GameData.CityAnimation.doingFeedback || GameData.City.HasSelectedSomething();

    /// <summary>Whether the player can tap buildings and other objects of the city, and the signs above them.</summary>
    public static bool AcceptsTaps => !IsBusy && !GameData.Get<RuntimePagesDelayStateScriptable>().Data.pagesDelayState;

    protected override void OnCreated()
    {
        listeners
            .Add<OnWorldTap>(tap => HandleTap(tap.screenPosition))
            .Add<TriggerOnlyOpenTypeBuilding>(only => onlyOpenBuildingData =
                only.onlyOpenBuildingData is { onlyOpenTypeBuilding: BuildingType.NONE, onlyOpenTypeInteractable: CityInteractableObjectType.NONE } ? null
                : only.onlyOpenBuildingData)
            .Add<TriggerOpenBuilding>(OnTriggerOpenBuilding)
            .Add<TriggerOpenLot>(open => OpenObject(GameData.City.GetLotView(open.lotId), open.moveCamera, static lot => lot.OnTapLot()))
            .Add<TriggerOpenParkingSpot>(open => OpenObject(GameData.City.GetParkingSpotView(open.parkingSpotId), open.moveCamera,
                static spot => spot.OnTapParkingSpot()))
            .Add<TriggerChangePage>(OnPageChanged);
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    /// <summary>Deselects the building and moves the camera back when the player returns to the city's page.</summary>
    void OnPageChanged(TriggerChangePage change)
    {
        if (GameData.CityAnimation.doingFeedback)
            return;

        if (CityPages.IsCityMainPage(change.pageState) && GameData.City.HasSelectedSomething())
        {
            GameData.City.ClearSelection();
            EndCloseUp();
        }
        // end the close-up while a page covers the whole city, so that the player sees the whole city when the page closes
        else if (IsActiveAndEnabled && ScenePages.CoversCity(change.pageState))
            EndCloseUp();
    }

    /// <summary>Makes the city accept taps again if an error has made it ignore them for too long.</summary>
    protected override void OnStep()
    {
        if (!IsBusy || !CityPages.IsCityMainPageOpen || !World.Cameras.IsWorldVisible)
            blockedSeconds = 0;
        else if (WebRequestController.Instance.IsIdle && (blockedSeconds += World.Time.DeltaSeconds) > MaxBlockedSeconds)
        {
            Log.Error(
                $"The town was deaf: {(GameData.CityAnimation.doingFeedback ? $"{GameData.CityAnimation.startedByMethod} has marked it as busy" : $"{GameData.City.SelectedComponent} has stayed selected")}");
            GameData.CityAnimation.SetDoingFeedback(false);
            GameData.City.ClearSelection();
            EndCloseUp();
        }
    }

    void EndCloseUp()
    {
        if (World.Scenes.Find<CameraManager>()?.activeSecondaryVirtualCamera is not null)
            BuildingView.ReturnCameraToCity();
    }

    // --- taps

    void HandleTap(Vector2 pixel)
    {
        if (IsBusy || FindTappedObject(pixel) is not { } tappedObject
            || GameData.City.onlyClickableCityObjects.Count > 0 && !GameData.City.onlyClickableCityObjects.Contains(tappedObject))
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
                if (tappedObject.GetInParents<BaseCityObjectComponent>() is { } cityObject
                    && cityObject.GetCityInteractableObjectType() != CityInteractableObjectType.NONE && CheckOnlyOpenTypeBuilding(null, cityObject))
                    cityObject.OnTapInteractableObj();
                break;
            case LayerType.PARKING_SPOT:
                tappedObject.GetInParents<ParkingSpotView>()?.OnTapParkingSpot();
                break;
            case LayerType.LOTS:
                if (!IsVisiting && CheckOnlyOpenTypeBuilding(null, null))
                    tappedObject.GetInParents<LotView>()?.OnTapLot();
                break;
        }
    }

    /// <summary>Returns the object that the player has tapped. A tap on a building's lot, or just beside a building, counts as a tap on the building.</summary>
    SceneObject? FindTappedObject(Vector2 pixel)
    {
        var reach = FingerReach * World.Ui.ScreenSizeInPixels.Y;
        var visibleObject = HelperRaycast.GetVisibleObject(World.Cameras, pixel, tappableLayers);
        if (visibleObject?.GetInParents<LotView>() is { } lot
            && GameData.City.BuildingsView.Concat(GameData.City.StatueBuildingsView)
                .FirstOrDefault(view => view.GetLotId() == lot.GetId())?.modelComponent.NullIfDestroyed()
                is { } building)
            return building.Object;
        if (visibleObject is not null)
            return visibleObject;

        foreach (var direction in fingerDirections)
            if (HelperRaycast.GetVisibleObject(World.Cameras, pixel + direction * reach, tappableLayers) is { Layer: (int)LayerType.BUILDING } nearbyBuilding)
                return nearbyBuilding;

        // if the tap went through a gap in the model of a boat's parking spot, find the parking spot by its collider
        return HelperRaycast.GetWorldHit(World.Cameras.GetRay(pixel), parkingSpotLayer)?.hitObject is { } boatSpot
            && !InteractionManager.Instance.IsBlocked(boatSpot)
            ? boatSpot : null;
    }

    /// <summary>
    /// Returns the building that a tap at this pixel would open, even if the city accepts no taps now. Null if there is none, or if a tutorial restricts taps.
    /// </summary>
    public BuildingView? FindBuildingAt(Vector2 pixel)
    {
        if (onlyOpenBuildingData is not null || GameData.City.onlyClickableCityObjects.Count > 0)
            return null;
        if (FloatingSignCanvas.FindSignTarget(World, pixel) is { } signOwner)
            return signOwner.Get<UIBuildingView>()?.buildingView;

        return FindTappedObject(pixel) is { Layer: (int)LayerType.BUILDING } hit && hit.Tag != BUILDING_COMING_SOON_TAG
            ? hit.GetInParents<BuildingModelComponent>()?.GetBuildingView() : null;
    }

    /// <summary>Returns whether the player may tap the signs above this building. Tutorials can forbid it.</summary>
    public bool CanTapSign(BuildingView view) =>
        (GameData.City.onlyClickableCityObjects.Count == 0
            || view.modelComponent.NullIfDestroyed() is { } model && GameData.City.onlyClickableCityObjects.Contains(model.Object))
        && CheckOnlyOpenTypeBuilding(view, null);

    void TapBuilding(SceneObject hit)
    {
        var view = hit.GetInParents<BuildingModelComponent>()?.GetBuildingView();
        if (view is not null && !CheckOnlyOpenTypeBuilding(view, null))
            return;

        if (hit.Tag == BUILDING_COMING_SOON_TAG)
            Send(new TriggerOpenPopup(ComingSoonPopup.PageName));
        else
            view?.OnTapBuilding();
    }

    /// <summary>Returns whether the player may tap this building or this other object. Tutorials can forbid it. For a lot, both arguments are null.</summary>
    public bool CheckOnlyOpenTypeBuilding(BuildingView? view, BaseCityObjectComponent? cityObject)
    {
        if (onlyOpenBuildingData is not { } restriction)
            return true;

        var isAllowed = restriction.onlyOpenTypeBuilding != BuildingType.NONE
            ? view is not null && view.GetBuildingType() == restriction.onlyOpenTypeBuilding
                && (restriction.buildingStatus == BuildingStatus.NONE || view.GetBuildingStatus() == restriction.buildingStatus)
                && (string.IsNullOrEmpty(restriction.buildingConfigId) || view.GetSettingBuildingId() == restriction.buildingConfigId)
            : cityObject?.GetCityInteractableObjectType() == restriction.onlyOpenTypeInteractable;
        if (isAllowed)
            onlyOpenBuildingData = null;
        return isAllowed;
    }

    // --- commands

    void OnTriggerOpenBuilding(TriggerOpenBuilding open)
    {
        if (IsBusy)
        {
            RestoreCityPage();
            return;
        }

        var view = !string.IsNullOrEmpty(open.playerBuildingId) ? GameData.City.GetBuildingViewByPlayerBuildingId(open.playerBuildingId)
            : open.buildingType != BuildingType.NONE ? GameData.City.GetBuildingViewByType(open.buildingType)
            : null;
        if (view is null)
        {
            Send(new TriggerChangePage(CityPages.Main));
            return;
        }

        GameData.City.SetEnterBuildingDirectly(open.enterBuildingDirectly);
        if (open.moveCamera)
        {
            GameData.City.SetSelectedBuilding(view, true);
            MoveCamera(view, OpenAfterMove);
        }
        else
            HandleTap(view);
    }

    /// <summary>
    /// Opens the building that the camera has reached. A building with income to collect is only opened if
    /// <see cref="CityReferencesData.enterBuildingDirectly"/> is set.
    /// </summary>
    static void OpenAfterMove(BuildingView view)
    {
        var isOnlyShown = !GameData.City.enterBuildingDirectly && (view.CanCollect() || view.doingPreCollect);
        if (isOnlyShown || IsVisiting)
            GameData.City.ResetSelectedBuilding(null, editCityStatus: true);
        if (!isOnlyShown)
        {
            HandleTap(view);
            return;
        }

        GameData.City.ResetEnterBuildingDirectly();
        HelperCity.GoToCityPage();
    }

    static void HandleTap(BuildingView view)
    {
        view.OnTapBuilding();
        GameData.City.ResetEnterBuildingDirectly();
        if (!IsBusy)
            RestoreCityPage();
    }

    void OpenObject<T>(T? place, bool moveCamera, Action<T> open) where T : Component
    {
        if (IsBusy || place is null)
            RestoreCityPage();
        else if (moveCamera)
            MoveCamera(place, Open);
        else
            Open(place);

        void Open(T target)
        {
            open(target);
            if (!IsBusy)
                RestoreCityPage();
        }
    }

    /// <summary>Moves the camera to an object and then runs the action. Until then, the city ignores taps.</summary>
    void MoveCamera<T>(T place, Action<T> onArrived) where T : Component
    {
        Send(new TriggerChangePage(CityPages.Transition));
        // end the close-up of the building that was selected before
        EndCloseUp();
        var doing = GameData.CityAnimation;
        doing.SetDoingFeedback(true);
        Send(new TriggerCameraFocusPosition(place.Object, () =>
        {
            doing.SetDoingFeedback(false);
            if (!IsActiveAndEnabled)
                return;

            if (place.IsDestroyed)
                HelperCity.GoToCityPage();
            else
                onArrived(place);
        }));
    }

    /// <summary>Opens the city's page if no page is open. Call this if a building, lot or parking spot couldn't be opened.</summary>
    static void RestoreCityPage()
    {
        if (CityPages.IsNoPageOpen)
            HelperCity.GoToCityPage();
    }
}
