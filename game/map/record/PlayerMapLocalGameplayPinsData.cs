namespace Vantor.RuntimeData;

/// <summary>The map's pins: what this device remembers of them, and those that stand. Only the former is saved.</summary>
public partial class PlayerMapLocalGameplayPinsData
{
    public List<GameplayLocalPinSaveData> mapGameplayPinsSaveData = [];

    /// <summary>The pins that stand on the map.</summary>
    [JsonIgnore] public List<BaseGameplayPin> gameplayPins = [];

    /// <summary>They have opened or grown, and the player has yet to see it.</summary>
    [JsonIgnore] public List<BaseGameplayPin> pinsNeedingDoFeedback = [];

    /// <summary>They wait for one of the fixed positions of their kind.</summary>
    [JsonIgnore] public List<BaseGameplayPin> pinsNeedingPosition = [];

    /// <summary>The collections that the player has begun, in the order in which he found their first pieces.</summary>
    [JsonIgnore] public List<MapCollectionsUnlocked> mapCollectionsUnlockedInOrder = [];

    /// <summary>Its popup is open.</summary>
    [JsonIgnore] public BaseGameplayPin? selectedPin { get; private set; }

    [JsonIgnore] public BaseGameplayPin? lastSelectedPin { get; private set; }

    /// <summary>The auction for which the player has come to the pin, or at which he looks there; none when he has only just chosen the pin.</summary>
    [JsonIgnore] public string? wantedAuction { get; private set; }

    [JsonIgnore] public MapController? mapController { get; private set; }

    /// <summary>The camera over the map while that stands.</summary>
    [JsonIgnore] public MapCameraControllerNew? mapCameraController { get; private set; }

    /// <summary>Shows an item of the open popup by itself.</summary>
    [JsonIgnore] public ItemFullView? itemInfoView { get; private set; }

    public void SetMapController(MapController mapController) => this.mapController = mapController;

    public void SetMapCamera(MapCameraControllerNew mapCameraController) => this.mapCameraController = mapCameraController;

    public void SetItemFullView(ItemFullView itemInfoView) => this.itemInfoView = itemInfoView;

    public void SetSelectedPin(BaseGameplayPin pin, string? wantedAuction = null) => (selectedPin, lastSelectedPin, this.wantedAuction) = (pin, pin, wantedAuction);

    public void ResetSelectedPin() => selectedPin = null;

    // --- pins that stand

    public void AddPinOnMap(BaseGameplayPin pin) => Put(gameplayPins, pin);

    public void AddPinOnNeedingDoFeedback(BaseGameplayPin pin) => Put(pinsNeedingDoFeedback, pin);

    public void AddPinOnNeedingPosition(BaseGameplayPin pin) => Put(pinsNeedingPosition, pin);

    /// <summary>Each pin stands in a list once.</summary>
    static void Put(List<BaseGameplayPin> pins, BaseGameplayPin pin)
    {
        if (pins.FindIndex(other => other.gameplayPinData.id == pin.gameplayPinData.id) is >= 0 and var index)
            pins[index] = pin;
        else
            pins.Add(pin);
    }

    public void RemoveOnPin(BaseGameplayPin pin) => gameplayPins.Remove(pin);

    public void RemoveOnNeedingDoFeedback(BaseGameplayPin pin) => pinsNeedingDoFeedback.Remove(pin);

    public void RemoveOnNeedingPosition(BaseGameplayPin pin) => pinsNeedingPosition.Remove(pin);

    public void ResetPinsOnMap() => gameplayPins.Clear();

    /// <param name="ignoreEnabled">Also one that can't be played.</param>
    public BaseGameplayPin? GetPinOnMap(string pinId, bool ignoreEnabled = false) =>
        gameplayPins.Find(pin => pin.gameplayPinData.id == pinId && (ignoreEnabled || pin.gameplayPinSaveData.pinState == PinGameplayState.ENABLED));

    /// <param name="pinGameplayState">NONE for any.</param>
    public List<BaseGameplayPin> GetAmountPinType(MapPinType mapPinType, PinGameplayState pinGameplayState) => gameplayPins.FindAll(pin =>
        pin.gameplayPinData.mapPinType == mapPinType && (pinGameplayState == PinGameplayState.NONE || pin.gameplayPinSaveData.pinState == pinGameplayState));

    public BaseGameplayPin? GetAnyPinByType(MapPinType mapPinType) => GetAmountPinType(mapPinType, PinGameplayState.ENABLED).FirstOrDefault();

    public List<BaseGameplayPin> GetAvailablePins() => gameplayPins.FindAll(pin => pin.gameplayPinData.enableOnMap && CanShow(pin));

    /// <summary>The playable pin that was updated last.</summary>
    public BaseGameplayPin? GetLastPinOnMap() => In(gameplayPins, PinGameplayState.ENABLED).MaxBy(static pin => pin.gameplayPinSaveData.lastUpdateDate ?? DateTime.MinValue);

    /// <summary>Where the main trail goes on: its furthest playable pin, else its next closed one.</summary>
    public BaseGameplayPin? GetLastProgressionPinOnMap()
    {
        var trail = gameplayPins.FindAll(static pin => pin.gameplayPinData.IsMainTrail());
        return In(trail, PinGameplayState.ENABLED).MaxBy(static pin => pin.gameplayPinData.progressionPinNumber)
            ?? In(trail, PinGameplayState.BLOCKED).MinBy(static pin => pin.gameplayPinData.progressionPinNumber)
            ?? GetLastPinOnMap();
    }

    static IEnumerable<BaseGameplayPin> In(List<BaseGameplayPin> pins, PinGameplayState state) => pins.Where(pin => pin.gameplayPinSaveData.pinState == state);

    /// <summary>Leaves the picture to the selected pin, or shows all again. The sign of a great find gives way to its picture too.</summary>
    public void HideUnselectedPins(bool hide)
    {
        foreach (var pin in gameplayPins)
        {
            var auction = pin.gameplayPinData.auctionsData.FirstOrDefault()?.auction;
            if (auction is null)
                VtrLogger.LogException($"Couldn't determine gameplay type for pin: {pin.gameplayPinData.id}");
            var isSelected = selectedPin?.gameplayPinData.id == pin.gameplayPinData.id && auction?.gameplayType != GameplayType.BIG_5;
            pin.HideScalePin(hide && selectedPin is not null && !isSelected);
        }
    }

    // --- records

    public GameplayLocalPinSaveData? GetPinSaveOnMap(string pinId) => mapGameplayPinsSaveData.Find(record => record.pinId == pinId);

    public void AddSavePinOnMap(GameplayLocalPinSaveData record)
    {
        if (mapGameplayPinsSaveData.FindIndex(known => known.pinId == record.pinId) is >= 0 and var index)
            mapGameplayPinsSaveData[index] = record;
        else
            mapGameplayPinsSaveData.Add(record);
    }

    public void RemoveSavePin(GameplayLocalPinSaveData record) => mapGameplayPinsSaveData.Remove(record);
}
