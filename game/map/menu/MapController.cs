namespace Vantor;

/// <summary>Creates and updates the pins of the world map, and moves the camera to them. Each pin is a sign that offers auctions.</summary>
public partial class MapController : Component
{
    /// <summary>Seconds until the animations of new and upgraded map pins begin, and for how long the player can watch them.</summary>
    public float enablePinsDelayStarFeedbackTime = 0.1f, enablePinsFeedbackTime = 0.1f;

    public Dictionary<MapPinType, PooledTemplate<BaseGameplayPin>> pinTemplates = [];

    /// <summary>The parent object of all pins.</summary>
    public SceneObject mapContent = null!;
    public MapSignLabels mapLabels = null!;
    public TrailLineCreator trailLineCreator = null!;

    /// <summary>Switches to the map's camera.</summary>
    public DoTriggerCameraWithPage triggerMapCamera = null!;

    /// <summary>Switches to the map's camera if the map opens together with a pin's panel.</summary>
    public DoTriggerCameraWithPage triggerMapCameraTransition = null!;
    public UIDoTriggerPageComponent triggerMapPage = null!, triggerHideAllPage = null!;

    readonly Listeners listeners = new();
    readonly ObjectPool<BaseGameplayPin> pinPool = new();

    /// <summary>The auction or the pin to which the camera moves when the map has opened.</summary>
    string? auctionIdFocus, pinIdFocus;

    bool immediateFocus;

    /// <summary>True to leave out the animations of new and upgraded pins, until <see cref="ResetFocus"/> is called after the map has opened.</summary>
    bool SkipsPinAnimations { get => immediateFocus; set => immediateFocus = value; }

    /// <summary>True to open the panel of the pin to which the camera moves.</summary>
    bool enterPin;
    bool hasPreloadedMap;

    /// <summary>True if the player's data has changed since the map pins were last updated.</summary>
    bool hasPlayerDataChanged;

    public bool isInitialized { get; private set; }

    protected override void OnCreated()
    {
        GameData.MapPins.SetMapController(this);

        listeners
            .Add<TriggerFocusMapPin>(LeaveBuildingAndOpenMap)
            // ends the animations of the pins when the player leaves the map
            .Add<TriggerChangeCamera>(CheckExitMap)
            .Add<OnUpdateScout>(_ => RefreshPins())
            .Add<OnPlayerDataChanged>(_ => hasPlayerDataChanged = true)
            .Add<OnWorldTap>(TapPin);
        StringTables.TextsChanged += UpdatePinTexts;
    }

    void LeaveBuildingAndOpenMap(TriggerFocusMapPin request) => HelperCity.RunInCity(() => OnFocusMapPin(request));

    protected override void OnDestroyed()
    {
        StringTables.TextsChanged -= UpdatePinTexts;
        listeners.RemoveAll();
        EndEntryAnimations();
        GameData.MapPins.ForgetPins();
    }

    // --- pins

    /// <summary>Updates the list of the player's collections, which decides about some pins. The first call also creates the pins.</summary>
    void PreparePins() => InitializePins();

    /// <summary>Creates the map pins, unless they already exist. Each call also updates the list of collections that the player has begun.</summary>
    public virtual void InitializePins()
    {
        // updates the list of the collections that the player has begun
        RefreshQueueCollectionsPin();
        if (isInitialized)
            return;

        // deletes the stored data of pins that no longer exist
        RemoveOldSave();

        // the components of the pins begin to work when all pins exist
        using (World.DelayComponentCreation())
            AddPins();
        isInitialized = true;
    }

    /// <summary>Updates the list of the collections that the player has begun.</summary>
    static void RefreshQueueCollectionsPin() => GameData.MapPins.RefreshQueueCollectionsPin(
        GameData.Catalog, GameData.Collections, GameData.MapPinSettings);

    /// <summary>Deletes the stored data of map pins that the settings no longer contain.</summary>
    static void RemoveOldSave()
    {
        // keeps everything if the settings contain no pins at all, because they are then incomplete
        var hasSettings = GameData.MapPinSettings.gameplayPinsData.Count > 0;
        if (hasSettings)
            GameData.MapPins.mapGameplayPinsSaveData.RemoveAll(static record => GameData.MapPinSettings.GetGameplayPinDataById(record.pinId) is null);
    }

    /// <summary>Creates the pins that the settings enable. Deletes the stored state of the disabled ones.</summary>
    void AddPins()
    {
        GameData.MapPins.ResetPinsOnMap();
        foreach (var pinSettings in GameData.MapPinSettings.gameplayPinsData)
        {
            var storedState = GameData.MapPins.GetPinSaveOnMap(pinSettings.id);
            if (pinSettings.enableOnMap)
                AddPinOnMap(pinSettings, storedState);
            else if (storedState is not null)
                GameData.MapPins.RemoveSavePin(storedState);
        }

        PlaceWaitingPins();
    }

    void AddPinOnMap(GameplayPinData pinData, GameplayLocalPinSaveData? record)
    {
        if (pinTemplates.TryGetValue(pinData.mapPinType, out var template))
            pinPool.Spawn(template, mapContent).Fill(pinData, record);
    }

    /// <summary>Updates the state and the appearance of the pins, and everything that depends on them.</summary>
    /// <param name="typeToRefresh">The type of the pins to update, or NONE to update all pins.</param>
    public void RefreshPins(MapPinType typeToRefresh = MapPinType.NONE)
    {
        if (!isInitialized)
            return;

        hasPlayerDataChanged = false;
        var skipsAnimations = SkipsPinAnimations;
        var pins = GameData.MapPins.gameplayPins;
        for (var index = 0; index < pins.Count; index++)
        {
            var pin = pins[index];
            if (typeToRefresh == MapPinType.NONE || pin.gameplayPinData.mapPinType == typeToRefresh)
                pin.SetStatePin(ignoreFeedback: skipsAnimations);
        }

        PlaceWaitingPins();
        RefreshTrailLine();
        Send(new OnMapPinsRefreshed());
    }

    /// <summary>Updates the texts on the pins' signs when the language has changed.</summary>
    static void UpdatePinTexts() => GameData.MapPins.gameplayPins.ForEach(static pin => pin.UpdatePinVisual());

    public void SetBigFivePin() => RefreshPinsWithoutAnimations();

    /// <summary>Updates all pins. New and upgraded pins play no animation until the map has opened again.</summary>
    void RefreshPinsWithoutAnimations()
    {
        if (!isInitialized)
            return;

        SkipsPinAnimations = true;
        RefreshPins();
    }

    public void CreateTrailLine() => trailLineCreator.CreateTrailLine();

    public void RefreshTrailLine() => trailLineCreator.RefreshTrailLine();

    // --- taps

    /// <summary>Presses the sign or the house that the player has tapped.</summary>
    void TapPin(OnWorldTap tap)
    {
        var ray = World.Cameras.GetRay(tap.screenPosition);
        var hit = HelperRaycast.GetWorldHit(ray, HelperRaycast.GetLayerMask([LayerType.MAP_PINS]));
        hit?.hitObject.Get<Sprite2DButton>()?.OnPointerClick();
    }
}
