namespace Vantor;

/// <summary>
/// Finds the object of the city that the player has tapped, and passes the tap to it. Also opens buildings, lots and parking spots for other code.
/// </summary>
public sealed class CitySelectSystem : Component
{
    /// <summary>The tag of models whose building doesn't exist in the game yet. A tap on them opens the "coming soon" popup.</summary>
    public const string BUILDING_COMING_SOON_TAG = "BuildingComingSoon";

    static readonly int tappable = HelperRaycast.GetLayerMask(
        [LayerType.BUILDING, LayerType.LOTS, LayerType.INTERACTABLE_OBJ, LayerType.PARKING_SPOT, LayerType.NOTIFICATIONS]);

    static readonly int spots = HelperRaycast.GetLayerMask([LayerType.PARKING_SPOT]);

    /// <summary>Half the width of a fingertip, as a share of the screen's height.</summary>
    const float FingerReach = 0.025f;

    /// <summary>Seconds after which the city accepts taps again in any case. All sequences are shorter.</summary>
    const float MaxBlockedSeconds = 15;

    static readonly Vector2[] beside = [Vector2.UnitX, -Vector2.UnitX, Vector2.UnitY, -Vector2.UnitY];

    readonly Listeners listeners = new();

    /// <summary>The only building or object that a tutorial allows the player to tap; null for any. The first allowed tap resets it.</summary>
    OnlyOpenBuildingData? onlyOpenBuildingData;

    float blockedSeconds;

    static CityReferencesData City => DataContainers.Get<RuntimeCityReferencesScriptable>().Data;

    static RuntimeCityDoingFeedbackData Doing => DataContainers.Get<RuntimeCityBuildingDoingFeedbackScriptable>().Data;

    static bool IsVisiting => DataContainers.Get<RuntimePlayerDataScriptable>().Data.isVisitingCity;

    /// <summary>Whether a sequence is playing or something is selected, so that nothing else can start.</summary>
    static bool IsBusy => Doing.doingFeedback || City.HasSelectedSomething();

    /// <summary>Whether the player can tap objects of the city and their signs.</summary>
    public static bool AcceptsTaps => !IsBusy && !DataContainers.Get<RuntimePagesDelayStateScriptable>().Data.pagesDelayState;

    protected override void OnCreated()
    {
        listeners
            .Add<OnWorldTap>(tap => Tap(tap.place))
            .Add<TriggerOnlyOpenTypeBuilding>(only => onlyOpenBuildingData =
                only.onlyOpenBuildingData is { onlyOpenTypeBuilding: BuildingType.NONE, onlyOpenTypeInteractable: CityInteractableObjectType.NONE } ? null
                : only.onlyOpenBuildingData)
            .Add<TriggerOpenBuilding>(OnTriggerOpenBuilding)
            .Add<TriggerOpenLot>(open => OpenPlace(City.GetLotView(open.lotId), open.moveCamera, static lot => lot.OnTapLot()))
            .Add<TriggerOpenParkingSpot>(open => OpenPlace(City.GetParkingSpotView(open.parkingSpotId), open.moveCamera,
                static spot => spot.OnTapParkingSpot()))
            .Add<TriggerChangePage>(OnPageChanged);
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    /// <summary>Ends the selection and the close-up when the player returns to the city's page.</summary>
    void OnPageChanged(TriggerChangePage change)
    {
        if (Doing.doingFeedback)
            return;
        if (CityPages.IsCityMainPage(change.pageState) && City.HasSelectedSomething())
        {
            City.ResetSelection();
            EndCloseUp();
        }
        // a page that covers the whole city also ends the close-up, because the building is no longer selected afterwards
        else if (IsActiveAndEnabled && ScenePages.CoversCity(change.pageState))
            EndCloseUp();
    }

    /// <summary>Resets the city if it has ignored taps for too long. This can happen if it became inactive during a sequence.</summary>
    protected override void OnStep()
    {
        if (!IsBusy || !CityPages.IsCityMainPageOpen || !World.Cameras.DrawsWorld)
            blockedSeconds = 0;
        else if (WebRequestController.Instance.IsIdle && (blockedSeconds += World.Time.Delta) > MaxBlockedSeconds)
        {
            Log.Error(
                $"The town was deaf: {(Doing.doingFeedback ? $"{Doing.startedBy} has marked it as busy" : $"{City.SelectedComponent} has stayed selected")}");
            Doing.SetDoingFeedback(false);
            City.ResetSelection();
            EndCloseUp();
        }
    }

    void EndCloseUp()
    {
        if (World.Scenes.Find<CameraManager>()?.activeSecondaryVirtualCamera is not null)
            BuildingView.ReturnCameraToCity();
    }

    // --- taps

    void Tap(Vector2 place)
    {
        if (IsBusy || FindTapped(place) is not { } hit || City.onlyClickableCityObjects.Count > 0 && !City.onlyClickableCityObjects.Contains(hit))
            return;
        switch ((LayerType)hit.Layer)
        {
            case LayerType.NOTIFICATIONS:
                hit.GetInParents<Sprite2DButton>()?.OnPointerClick();
                break;
            case LayerType.BUILDING:
                TapBuilding(hit);
                break;
            case LayerType.INTERACTABLE_OBJ:
                if (hit.GetInParents<BaseCityObjectComponent>() is { } thing
                    && thing.GetCityInteractableObjectType() != CityInteractableObjectType.NONE && CheckOnlyOpenTypeBuilding(null, thing))
                    thing.OnTapInteractableObj();
                break;
            case LayerType.PARKING_SPOT:
                hit.GetInParents<ParkingSpotView>()?.OnTapParkingSpot();
                break;
            case LayerType.LOTS:
                if (!IsVisiting && CheckOnlyOpenTypeBuilding(null, null))
                    hit.GetInParents<LotView>()?.OnTapLot();
                break;
        }
    }

    /// <summary>
    /// Returns the object that a tap hits. The lot around a building counts as the building. If nothing is hit, a building right beside the tap counts.
    /// </summary>
    SceneObject? FindTapped(Vector2 pixel)
    {
        var reach = FingerReach * World.Ui.ScreenSize.Y;
        var seen = HelperRaycast.GetVisibleObject(World.Cameras, pixel, tappable);
        if (seen?.GetInParents<LotView>() is { } lot
            && City.BuildingsView.Concat(City.StatueBuildingsView).FirstOrDefault(view => view.GetLotId() == lot.GetId())?.modelComponent.OrNull() is { } house)
            return house.Object;
        if (seen is not null)
            return seen;
        foreach (var side in beside)
            if (HelperRaycast.GetVisibleObject(World.Cameras, pixel + side * reach, tappable) is { Layer: (int)LayerType.BUILDING } near)
                return near;
        // parking spots for boats have gaps in their model, so test their colliders
        return HelperRaycast.GetWorldHit(World.Cameras.GetRay(pixel), spots)?.hitObject is { } berth && !InteractionManager.Instance.IsBlocked(berth)
            ? berth : null;
    }

    /// <summary>
    /// Returns the building that a tap at this pixel would open, even if the city ignores taps at the moment. Null while a tutorial restricts taps.
    /// </summary>
    public BuildingView? FindBuildingAt(Vector2 pixel)
    {
        if (onlyOpenBuildingData is not null || City.onlyClickableCityObjects.Count > 0)
            return null;
        if (FloatingSigns.FindTarget(World, pixel) is { } signed)
            return signed.Get<UIBuildingView>()?.buildingView;
        return FindTapped(pixel) is { Layer: (int)LayerType.BUILDING } hit && hit.Tag != BUILDING_COMING_SOON_TAG
            ? hit.GetInParents<BuildingModelComponent>()?.GetBuildingView() : null;
    }

    /// <summary>Returns whether a tutorial allows the player to tap the sign of this building.</summary>
    public bool AllowsTap(BuildingView view) =>
        (City.onlyClickableCityObjects.Count == 0 || view.modelComponent.OrNull() is { } model && City.onlyClickableCityObjects.Contains(model.Object))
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

    /// <summary>Returns whether a tutorial allows the player to tap this building or object. Both are null for a lot.</summary>
    public bool CheckOnlyOpenTypeBuilding(BuildingView? view, BaseCityObjectComponent? thing)
    {
        if (onlyOpenBuildingData is not { } only)
            return true;
        var isAdmitted = only.onlyOpenTypeBuilding != BuildingType.NONE
            ? view is not null && view.GetBuildingType() == only.onlyOpenTypeBuilding
                && (only.buildingStatus == BuildingStatus.NONE || view.GetBuildingStatus() == only.buildingStatus)
                && (string.IsNullOrEmpty(only.buildingConfigId) || view.GetSettingBuildingId() == only.buildingConfigId)
            : thing?.GetCityInteractableObjectType() == only.onlyOpenTypeInteractable;
        if (isAdmitted)
            onlyOpenBuildingData = null;
        return isAdmitted;
    }

    // --- commands

    void OnTriggerOpenBuilding(TriggerOpenBuilding open)
    {
        if (IsBusy)
        {
            RestoreCityPage();
            return;
        }
        var view = !string.IsNullOrEmpty(open.playerBuildingId) ? City.GetBuildingViewByPlayerBuildingId(open.playerBuildingId)
            : open.buildingType != BuildingType.NONE ? City.GetBuildingViewByType(open.buildingType)
            : null;
        if (view is null)
        {
            Send(new TriggerChangePage(CityPages.Main));
            return;
        }
        City.SetEnterBuildingDirectly(open.enterBuildingDirectly);
        if (open.moveCamera)
        {
            City.SetSelectedBuilding(view, true);
            MoveCamera(view, OpenAfterMove);
        }
        else
            Tap(view);
    }

    /// <summary>
    /// Opens a building after the camera has moved there. If there is income to collect, the building is only shown, unless it is to be entered directly.
    /// </summary>
    static void OpenAfterMove(BuildingView view)
    {
        var isOnlyShown = !City.enterBuildingDirectly && (view.CanCollect() || view.doingPreCollect);
        if (isOnlyShown || IsVisiting)
            City.ResetSelectedBuilding(null, editCityStatus: true);
        if (!isOnlyShown)
        {
            Tap(view);
            return;
        }
        City.ResetEnterBuildingDirectly();
        HelperCity.GoToCityPage();
    }

    static void Tap(BuildingView view)
    {
        view.OnTapBuilding();
        City.ResetEnterBuildingDirectly();
        if (!IsBusy)
            RestoreCityPage();
    }

    void OpenPlace<T>(T? place, bool moveCamera, Action<T> tap) where T : Component
    {
        if (IsBusy || place is null)
            RestoreCityPage();
        else if (moveCamera)
            MoveCamera(place, Open);
        else
            Open(place);

        void Open(T one)
        {
            tap(one);
            if (!IsBusy)
                RestoreCityPage();
        }
    }

    /// <summary>Moves the camera to an object and then runs the action. The city ignores taps meanwhile.</summary>
    void MoveCamera<T>(T place, Action<T> arrived) where T : Component
    {
        Send(new TriggerChangePage(CityPages.Transition));
        // end the close-up of the previous building
        EndCloseUp();
        var doing = Doing;
        doing.SetDoingFeedback(true);
        Send(new TriggerCameraFocusPosition(place.Object, () =>
        {
            doing.SetDoingFeedback(false);
            if (!IsActiveAndEnabled)
                return;
            if (place.IsDestroyed)
                HelperCity.GoToCityPage();
            else
                arrived(place);
        }));
    }

    /// <summary>Shows the city's page again if it was hidden to open something that can't be opened now.</summary>
    static void RestoreCityPage()
    {
        if (CityPages.IsNoneOpen)
            HelperCity.GoToCityPage();
    }
}
