namespace Vantor;

/// <summary>Owns the pins of the world map: creates them, shows what has opened since the last visit, and leads the camera to the one that was asked for.</summary>
public partial class MapController : Component
{
    // seconds of the sequences in which pins open and grow
    public float enablePinsCameraTransitionTime = 0.5f, enablePinsDelayStarFeedbackTime = 0.1f, enablePinsFeedbackTime = 0.1f;
    public float upgradePinCameraTransitionTime = 0.5f, upgradePinDelayStarFeedbackTime = 0.1f, upgradePinFeedbackTime = 0.1f;

    public Dictionary<MapPinType, Template<BaseGameplayPin>> pinTemplates = [];

    /// <summary>Takes the pins.</summary>
    public SceneObject mapContent = null!;
    public MapLabels mapLabels = null!;
    public TrailLineCreator trailLineCreator = null!;

    /// <summary>To the map; the second one when a pin is to be entered there.</summary>
    public DoTriggerCameraWithPage triggerMapCamera = null!, triggerMapCameraTransition = null!;
    public UIDoTriggerPageComponent triggerMapPage = null!, triggerHideAllPage = null!;

    readonly Listeners listeners = new();
    readonly ObjectPool<BaseGameplayPin> pins = new();

    // what the camera is to show once the map stands
    string? auctionIdFocus, pinIdFocus;
    bool immediateFocus, enterPin, hasPrepared;

    /// <summary>An answer has changed what the player has since the pins looked at it.</summary>
    bool hasNews;

    public bool isInitialized { get; private set; }

    static PlayerMapLocalGameplayPinsData Map => Containers.Get<RuntimePlayerMapGameplaysPinsScriptable>().Data;

    static MapGameplayPinsData Settings => Containers.Get<SettingsMapGameplayPinsScriptable>().Data;

    protected override void OnCreated()
    {
        Map.SetMapController(this);
        listeners.Add<TriggerFocusMapPin>(focus => HelperCity.FromTown(() => OnFocusMapPin(focus))).Add<TriggerChangeCamera>(CheckExitMap).Add<OnUpdateScout>(_ => RefreshPins()).Add<OnRecordsChanged>(_ => hasNews = true).Add<OnWorldTap>(TapPin);
        StringTables.Changed += WriteAnew;
    }

    protected override void OnDestroyed()
    {
        StringTables.Changed -= WriteAnew;
        listeners.RemoveAll();
        EndEntry();
        Map.ResetPinsOnMap();
        Map.pinsNeedingDoFeedback.Clear();
        Map.pinsNeedingPosition.Clear();
        Map.ResetSelectedPin();
    }

    // --- pins

    /// <summary>Creates the pins, unless they stand already; whoever looks at them finds also those of collections begun since.</summary>
    public virtual void InitializePins()
    {
        RefreshQueueCollectionsPin();
        if (isInitialized)
            return;
        RemoveOldSave();
        using (World.Build())
            AddPins();
        isInitialized = true;
    }

    static void RefreshQueueCollectionsPin() => Map.RefreshQueueCollectionsPin(
        Containers.Get<RuntimeCatalogScriptable>().Data, Containers.Get<RuntimeCollectionsScriptable>().CurrentData, Settings);

    /// <summary>Forgets pins that the map doesn't have any more. Without any pin the settings are missing, and nothing is forgotten.</summary>
    static void RemoveOldSave()
    {
        if (Settings.gameplayPinsData.Count > 0)
            Map.mapGameplayPinsSaveData.RemoveAll(static record => Settings.GetGameplayPinDataById(record.pinId) is null);
    }

    void AddPins()
    {
        Map.ResetPinsOnMap();
        foreach (var pin in Settings.gameplayPinsData)
        {
            var record = Map.GetPinSaveOnMap(pin.id);
            if (pin.enableOnMap)
                AddPinOnMap(pin, record);
            else if (record is not null)
                Map.RemoveSavePin(record);
        }
        RefreshPinsNeedingPosition();
    }

    void AddPinOnMap(GameplayPinData pinData, GameplayLocalPinSaveData? record)
    {
        if (pinTemplates.TryGetValue(pinData.mapPinType, out var template))
            pins.Spawn(template, mapContent).Fill(pinData, record);
    }

    /// <param name="typeToRefresh">NONE for all.</param>
    public void RefreshPins(MapPinType typeToRefresh = MapPinType.NONE)
    {
        if (!isInitialized)
            return;
        hasNews = false;
        for (var index = 0; index < Map.gameplayPins.Count; index++)
            if (typeToRefresh == MapPinType.NONE || Map.gameplayPins[index].gameplayPinData.mapPinType == typeToRefresh)
                Map.gameplayPins[index].SetStatePin(immediateFocus);
        RefreshPinsNeedingPosition();
        RefreshTrailLine();
        Send(new OnMapPinsRefreshed());
    }

    /// <summary>The signs speak the player's language.</summary>
    static void WriteAnew() => Map.gameplayPins.ForEach(static pin => pin.UpdatePinVisual());

    public void SetBigFivePin()
    {
        if (!isInitialized)
            return;
        immediateFocus = true;
        RefreshPins();
    }

    public void CreateTrailLine() => trailLineCreator.CreateTrailLine();

    public void RefreshTrailLine() => trailLineCreator.RefreshTrailLine();

    // --- taps

    void TapPin(OnWorldTap tap) =>
        HelperRaycast.GetWorldHit(World.Cameras.RayAt(tap.place), HelperRaycast.GetLayerMask([LayerType.MAP_PINS]))?.hitObject.Get<Sprite2DButton>()?.OnPointerClick();
}
