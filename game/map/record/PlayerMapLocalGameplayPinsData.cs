namespace Vantor.RuntimeData;

/// <summary>The pins on the map and their state on this device. Only the state is saved.</summary>
public partial class PlayerMapLocalGameplayPinsData
{
    public List<GameplayLocalPinSaveData> mapGameplayPinsSaveData = [];

    /// <summary>All pins that have been created on the map.</summary>
    [JsonIgnore] public List<BaseGameplayPin> gameplayPins = [];

    /// <summary>Pins that were unlocked or upgraded, but haven't played their animation yet.</summary>
    [JsonIgnore] public List<BaseGameplayPin> pinsNeedingDoFeedback = [];

    [JsonIgnore] public List<BaseGameplayPin> PinsWaitingForAnimation => pinsNeedingDoFeedback;

    /// <summary>The last pin beside which all others were hidden. It is still known when its panel has closed, unlike the selected pin.</summary>
    BaseGameplayPin? highlightedPin;

    /// <summary>Pins that wait until one of the fixed positions for their type is free.</summary>
    [JsonIgnore] public List<BaseGameplayPin> pinsNeedingPosition = [];

    /// <summary>Collections that the player has begun, in the order in which their first items were found.</summary>
    [JsonIgnore] public List<MapCollectionsUnlocked> mapCollectionsUnlockedInOrder = [];

    /// <summary>The map pin whose panel is open or whose upgrade animation is running, or null.</summary>
    [JsonIgnore] public BaseGameplayPin? selectedPin { get; private set; }

    /// <summary>The map pin that was selected last, even if it no longer is.</summary>
    [JsonIgnore] public BaseGameplayPin? lastSelectedPin { get; private set; }

    /// <summary>The ID of the auction that the map pin's panel should show, or null if only the pin was selected.</summary>
    [JsonIgnore] public string? requestedAuctionId { get; private set; }

    [JsonIgnore] public MapController? mapController { get; private set; }

    /// <summary>The camera of the map, or null if the map hasn't been created yet.</summary>
    [JsonIgnore] public MapCameraControllerNew? mapCameraController { get; private set; }

    /// <summary>The view that shows one item of the open panel in detail.</summary>
    [JsonIgnore] public ItemFullView? itemInfoView { get; private set; }

    public void SetMapController(MapController mapController) => this.mapController = mapController;

    public void SetMapCamera(MapCameraControllerNew mapCameraController) => this.mapCameraController = mapCameraController;

    public void SetItemFullView(ItemFullView itemInfoView) => this.itemInfoView = itemInfoView;

    /// <summary>Selects a map pin, for example because the player has tapped it.</summary>
    /// <param name="auctionId">The ID of the auction that the pin's panel should show, or null to let the panel choose one.</param>
    public void SetSelectedPin(BaseGameplayPin pin, string? auctionId = null)
    {
        selectedPin = pin;
        lastSelectedPin = pin;
        requestedAuctionId = auctionId;
    }

    public void ResetSelectedPin() => selectedPin = null;

    // --- existing pins

    public void AddPinOnMap(BaseGameplayPin pin) => AddOrReplacePin(gameplayPins, pin);

    public void AddPinOnNeedingDoFeedback(BaseGameplayPin pin) => AddOrReplacePin(pinsNeedingDoFeedback, pin);

    public void AddPinOnNeedingPosition(BaseGameplayPin pin) => AddOrReplacePin(pinsNeedingPosition, pin);

    /// <summary>Adds a map pin to a list. Replaces the pin with the same ID if the list already contains one.</summary>
    static void AddOrReplacePin(List<BaseGameplayPin> pins, BaseGameplayPin pin)
    {
        var index = pins.FindIndex(other => other.gameplayPinData.id == pin.gameplayPinData.id);
        if (index >= 0)
            pins[index] = pin;
        else
            pins.Add(pin);
    }

    public void RemoveOnPin(BaseGameplayPin pin) => gameplayPins.Remove(pin);

    public void RemoveOnNeedingDoFeedback(BaseGameplayPin pin) => pinsNeedingDoFeedback.Remove(pin);

    public void RemoveOnNeedingPosition(BaseGameplayPin pin) => pinsNeedingPosition.Remove(pin);

    /// <summary>Remembers that the map must still play a map pin's animation.</summary>
    public void StartWaitingForAnimation(BaseGameplayPin pin) => AddPinOnNeedingDoFeedback(pin);

    public void StopWaitingForAnimation(BaseGameplayPin pin) => RemoveOnNeedingDoFeedback(pin);

    /// <summary>Remembers whether a map pin waits until one of the fixed positions for its type is free.</summary>
    public void SetWaitsForPosition(BaseGameplayPin pin, bool isWaiting)
    {
        if (isWaiting)
            AddPinOnNeedingPosition(pin);
        else
            RemoveOnNeedingPosition(pin);
    }

    public void ResetPinsOnMap() => gameplayPins.Clear();

    /// <summary>Forgets all map pins when the map is destroyed. Their saved states remain.</summary>
    public void ForgetPins()
    {
        ResetPinsOnMap();
        pinsNeedingDoFeedback.Clear();
        pinsNeedingPosition.Clear();
        ResetSelectedPin();
    }

    /// <param name="ignoreEnabled">True to find the pin even if it isn't unlocked.</param>
    public BaseGameplayPin? GetPinOnMap(string pinId, bool ignoreEnabled = false)
    {
        var pin = gameplayPins.Find(candidate => candidate.gameplayPinData.id == pinId);
        return ignoreEnabled || pin?.gameplayPinSaveData.pinState == PinGameplayState.ENABLED ? pin : null;
    }

    /// <summary>Returns all pins of a type on the map.</summary>
    /// <param name="pinGameplayState">The state that the pins must have, or NONE for pins in any state.</param>
    public List<BaseGameplayPin> GetAmountPinType(MapPinType mapPinType, PinGameplayState pinGameplayState)
    {
        var pins = gameplayPins.FindAll(pin => pin.gameplayPinData.mapPinType == mapPinType);
        if (pinGameplayState != PinGameplayState.NONE)
            pins.RemoveAll(pin => pin.gameplayPinSaveData.pinState != pinGameplayState);
        return pins;
    }

    /// <summary>Returns an unlocked pin of a type, or null if there is none.</summary>
    public BaseGameplayPin? GetAnyPinByType(MapPinType mapPinType) => GetAmountPinType(mapPinType, PinGameplayState.ENABLED).FirstOrDefault();

    /// <summary>Returns the pins that the player can see on the map.</summary>
    public List<BaseGameplayPin> GetAvailablePins() => gameplayPins.FindAll(pin => pin.gameplayPinData.enableOnMap && CanShow(pin));

    /// <summary>Returns the pin that was unlocked or upgraded last.</summary>
    public BaseGameplayPin? GetLastPinOnMap() =>
        GetPinsInState(gameplayPins, PinGameplayState.ENABLED).MaxBy(static pin => pin.gameplayPinSaveData.lastUpdateDate ?? DateTime.MinValue);

    /// <summary>
    /// Returns the last unlocked pin on the main trail or, if all are locked, the first one. On a map without a main trail, returns the pin that was unlocked
    /// or upgraded last.
    /// </summary>
    public BaseGameplayPin? GetLastProgressionPinOnMap()
    {
        var mainPins = gameplayPins.FindAll(static pin => pin.gameplayPinData.IsMainTrail());
        var lastUnlockedPin = GetPinsInState(mainPins, PinGameplayState.ENABLED).MaxBy(static pin => pin.gameplayPinData.progressionPinNumber);
        if (lastUnlockedPin is not null)
            return lastUnlockedPin;

        var firstLockedPin = GetPinsInState(mainPins, PinGameplayState.BLOCKED).MinBy(static pin => pin.gameplayPinData.progressionPinNumber);
        return firstLockedPin ?? GetLastPinOnMap();
    }

    static IEnumerable<BaseGameplayPin> GetPinsInState(List<BaseGameplayPin> pins, PinGameplayState state) =>
        pins.Where(pin => pin.gameplayPinSaveData.pinState == state);

    /// <summary>
    /// Hides the signs of all map pins except the selected one, or shows all of them again. The sign of a selected Big 5 pin is hidden as well, because a
    /// picture of its place is shown instead.
    /// </summary>
    public void HideUnselectedPins(bool hide)
    {
        var showsAll = !hide || selectedPin is null;
        if (!showsAll)
            highlightedPin = selectedPin;

        foreach (var pin in gameplayPins)
        {
            var isSelected = selectedPin?.gameplayPinData.id == pin.gameplayPinData.id;
            var isBig5Pin = IsBig5Pin(pin.gameplayPinData);
            pin.SetSignVisible(showsAll || (isSelected && !isBig5Pin), delaySeconds: showsAll ? GetSignDelay(pin) : 0);
        }
    }

    /// <summary>Returns after how many seconds a map pin's sign appears again. The signs near the highlighted pin are the first ones.</summary>
    float GetSignDelay(BaseGameplayPin pin)
    {
        const float metresPerSecond = 150, maxSeconds = 0.3f;
        if (highlightedPin.NullIfDestroyed() is not { } centre)
            return 0;

        var distance = Vector3.Distance(pin.Object.Position, centre.Object.Position);
        return BaseGameplayPin.SecondsUntilSignsReturn + MathF.Min(distance / metresPerSecond, maxSeconds);
    }

    /// <summary>Returns whether the map pin sells the items of a Big 5 collection. Logs an error if the pin has no auction.</summary>
    static bool IsBig5Pin(GameplayPinData pin)
    {
        var firstAuction = pin.auctionsData.FirstOrDefault()?.auction;
        if (firstAuction is null)
            VtrLogger.LogException($"Couldn't determine gameplay type for pin: {pin.id}");
        return firstAuction?.gameplayType == GameplayType.BIG_5;
    }

    /// <summary>Shows the signs of all map pins again after <see cref="HideUnselectedPins"/>.</summary>
    public void ShowAllPins() => HideUnselectedPins(hide: false);

    // --- saved state

    public GameplayLocalPinSaveData? GetPinSaveOnMap(string pinId) => mapGameplayPinsSaveData.Find(record => record.pinId == pinId);

    /// <summary>Stores the state of a map pin. Replaces the stored state of the same pin if there is one.</summary>
    public void AddSavePinOnMap(GameplayLocalPinSaveData record)
    {
        var index = mapGameplayPinsSaveData.FindIndex(existing => existing.pinId == record.pinId);
        if (index >= 0)
            mapGameplayPinsSaveData[index] = record;
        else
            mapGameplayPinsSaveData.Add(record);
    }

    public void RemoveSavePin(GameplayLocalPinSaveData record) => mapGameplayPinsSaveData.Remove(record);
}
