namespace Vantor;

/// <summary>Decides whether a tap reaches the city and what it hits there, and opens its places by command. What a tap does is for the thing itself.</summary>
public sealed class CitySelectSystem : Component
{
    /// <summary>Marks the model of a building that the game does not have yet.</summary>
    public const string BUILDING_COMING_SOON_TAG = "BuildingComingSoon";

    static readonly int tappable = HelperRaycast.GetLayerMask(
        [LayerType.BUILDING, LayerType.LOTS, LayerType.INTERACTABLE_OBJ, LayerType.PARKING_SPOT, LayerType.NOTIFICATIONS]);

    static readonly int spots = HelperRaycast.GetLayerMask([LayerType.PARKING_SPOT]);

    /// <summary>Half the width of a fingertip, in heights of the picture.</summary>
    const float FingerReach = 0.025f;

    /// <summary>Seconds in which the longest celebration is over.</summary>
    const float LongestMark = 15;

    static readonly Vector2[] beside = [Vector2.UnitX, -Vector2.UnitX, Vector2.UnitY, -Vector2.UnitY];

    readonly Listeners listeners = new();

    /// <summary>What a guide lets the player tap next; used up by the first tap that it admits.</summary>
    OnlyOpenBuildingData? onlyOpenBuildingData;

    float deafSeconds;

    static CityReferencesData City => Containers.Get<RuntimeCityReferencesScriptable>().Data;

    static RuntimeCityDoingFeedbackData Doing => Containers.Get<RuntimeCityBuildingDoingFeedbackScriptable>().Data;

    static bool IsVisiting => Containers.Get<RuntimePlayerDataScriptable>().Data.isVisitingCity;

    /// <summary>Something is shown or selected that has to end before anything else can begin.</summary>
    static bool IsBusy => Doing.doingFeedback || City.HasSelectedSomething();

    /// <summary>Whether the city hears taps, on its things and on their signs.</summary>
    public static bool AcceptsTaps => !IsBusy && !Containers.Get<RuntimePagesDelayStateScriptable>().Data.pagesDelayState;

    protected override void OnCreated()
    {
        listeners
            .Add<OnWorldTap>(tap => Tap(tap.place))
            .Add<TriggerOnlyOpenTypeBuilding>(only => onlyOpenBuildingData =
                only.onlyOpenBuildingData is { onlyOpenTypeBuilding: BuildingType.NONE, onlyOpenTypeInteractable: CityInteractableObjectType.NONE } ? null : only.onlyOpenBuildingData)
            .Add<TriggerOpenBuilding>(OnTriggerOpenBuilding)
            .Add<TriggerOpenLot>(open => OpenPlace(City.GetLotView(open.lotId), open.moveCamera, static lot => lot.OnTapLot()))
            .Add<TriggerOpenParkingSpot>(open => OpenPlace(City.GetParkingSpotView(open.parkingSpotId), open.moveCamera, static spot => spot.OnTapParkingSpot()))
            .Add<TriggerChangePage>(OnPageChanged);
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    /// <summary>The city's own page means that the player is done with whatever he had selected, and with the close look at it.</summary>
    void OnPageChanged(TriggerChangePage change)
    {
        if (Doing.doingFeedback)
            return;
        if (CityPages.IsTown(change.pageState) && City.HasSelectedSomething())
        {
            City.ResetSelection();
            BringCameraHome();
        }
        // a page that gives way to one over the whole town has let go of its building by the time he is back
        else if (IsActiveAndEnabled && ScenePages.IsFull(change.pageState))
            BringCameraHome();
    }

    /// <summary>A mark may outlive what it stands for, as when the town came to rest before somebody took it away. The town hears taps again all the same.</summary>
    protected override void OnStep()
    {
        if (!IsBusy || !CityPages.IsTownOpen || !World.Cameras.IsOn)
            deafSeconds = 0;
        else if (WebRequestController.Instance.IsIdle && (deafSeconds += World.Time.Delta) > LongestMark)
        {
            Log.Error($"The town was deaf: {(Doing.doingFeedback ? $"{Doing.begunBy} has marked it as busy" : $"{City.Selected} has stayed selected")}");
            Doing.SetDoingFeedback(false);
            City.ResetSelection();
            BringCameraHome();
        }
    }

    void BringCameraHome()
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
                if (hit.GetInParents<BaseCityObjectComponent>() is { } thing && thing.GetCityInteractableObjectType() != CityInteractableObjectType.NONE && CheckOnlyOpenTypeBuilding(null, thing))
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

    /// <summary>What the finger covers. The ground around a building stands for it, and where there is nothing, a building right beside the finger is meant.</summary>
    SceneObject? FindTapped(Vector2 pixel)
    {
        var reach = FingerReach * World.Ui.ScreenSize.Y;
        var seen = HelperRaycast.GetObjectSeen(World.Cameras, pixel, tappable);
        if (seen?.GetInParents<LotView>() is { } lot && City.BuildingsView.Concat(City.StatueBuildingsView).FirstOrDefault(view => view.GetLotId() == lot.GetId())?.modelComponent.OrNone() is { } house)
            return house.Object;
        if (seen is not null)
            return seen;
        foreach (var side in beside)
            if (HelperRaycast.GetObjectSeen(World.Cameras, pixel + side * reach, tappable) is { Layer: (int)LayerType.BUILDING } near)
                return near;
        // a berth has water between its arms
        return HelperRaycast.GetWorldHit(World.Cameras.RayAt(pixel), spots)?.hitObject is { } berth && !InteractionManager.Instance.IsBlocked(berth) ? berth : null;
    }

    /// <summary>The building that a tap there would open, if nothing else were; its signs stand for it, whatever lies behind them.</summary>
    public BuildingView? FindBuilding(Vector2 pixel)
    {
        if (onlyOpenBuildingData is not null || City.onlyClickableCityObjects.Count > 0)
            return null;
        if (CitySigns.FindThing(World, pixel) is { } signed)
            return signed.Get<UIBuildingView>()?.buildingView;
        return FindTapped(pixel) is { Layer: (int)LayerType.BUILDING } hit && hit.Tag != BUILDING_COMING_SOON_TAG ? hit.GetInParents<BuildingModelComponent>()?.GetBuildingView() : null;
    }

    /// <summary>Whether a tap on a building's own sign may open it now.</summary>
    public bool Admits(BuildingView view) =>
        (City.onlyClickableCityObjects.Count == 0 || view.modelComponent.OrNone() is { } model && City.onlyClickableCityObjects.Contains(model.Object)) && CheckOnlyOpenTypeBuilding(view, null);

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

    /// <summary>Whether a guide lets the player tap this; neither a building nor a thing stands for a lot.</summary>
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
            ReturnCityPage();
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
            MoveCamera(view, Arrive);
        }
        else
            Tap(view);
    }

    /// <summary>A building with income to collect is only shown, except to whom was sent inside.</summary>
    static void Arrive(BuildingView view)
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
            ReturnCityPage();
    }

    void OpenPlace<T>(T? place, bool moveCamera, Action<T> tap) where T : Component
    {
        if (IsBusy || place is null)
            ReturnCityPage();
        else if (moveCamera)
            MoveCamera(place, Open);
        else
            Open(place);

        void Open(T one)
        {
            tap(one);
            if (!IsBusy)
                ReturnCityPage();
        }
    }

    /// <summary>Nothing can be tapped until the camera is there. A scene that ends on the way ends this too.</summary>
    void MoveCamera<T>(T place, Action<T> arrived) where T : Component
    {
        Send(new TriggerChangePage(CityPages.Transition));
        // the player may come from the page of another building
        BringCameraHome();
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

    /// <summary>Who sends the player somewhere hides the city's page first: when nothing comes of it, the page returns.</summary>
    static void ReturnCityPage()
    {
        if (CityPages.AreHidden)
            HelperCity.GoToCityPage();
    }
}
