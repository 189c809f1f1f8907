namespace Vantor.RuntimeData;

/// <summary>The pins of the map and their state on this device. Only the state is saved.</summary>
public partial class PlayerMapLocalGameplayPinsData
{
    public List<GameplayLocalPinSaveData> mapGameplayPinsSaveData = [];

    /// <summary>Pins that currently exist on the map.</summary>
    [JsonIgnore] public List<BaseGameplayPin> gameplayPins = [];

    /// <summary>Pins that were unlocked or upgraded and still have to play their animation.</summary>
    [JsonIgnore] public List<BaseGameplayPin> pinsNeedingDoFeedback = [];

    /// <summary>Pins that wait for one of the fixed positions of their type.</summary>
    [JsonIgnore] public List<BaseGameplayPin> pinsNeedingPosition = [];

    /// <summary>Collections that the player has begun, in the order in which their first items were found.</summary>
    [JsonIgnore] public List<MapCollectionsUnlocked> mapCollectionsUnlockedInOrder = [];

    /// <summary>The pin whose panel is open, or whose upgrade animation is running.</summary>
    [JsonIgnore] public BaseGameplayPin? selectedPin { get; private set; }

    [JsonIgnore] public BaseGameplayPin? lastSelectedPin { get; private set; }

    /// <summary>Id of the auction that the player asked for or last selected in the panel; null if only the pin was chosen.</summary>
    [JsonIgnore] public string? requestedAuction { get; private set; }

    [JsonIgnore] public MapController? mapController { get; private set; }

    /// <summary>Camera of the map; null before the map is built.</summary>
    [JsonIgnore] public MapCameraControllerNew? mapCameraController { get; private set; }

    /// <summary>View that shows a single item of the open panel in detail.</summary>
    [JsonIgnore] public ItemFullView? itemInfoView { get; private set; }

    public void SetMapController(MapController mapController) => this.mapController = mapController;

    public void SetMapCamera(MapCameraControllerNew mapCameraController) => this.mapCameraController = mapCameraController;

    public void SetItemFullView(ItemFullView itemInfoView) => this.itemInfoView = itemInfoView;

    public void SetSelectedPin(BaseGameplayPin pin, string? wantedAuction = null) =>
        (selectedPin, lastSelectedPin, this.requestedAuction) = (pin, pin, wantedAuction);

    public void ResetSelectedPin() => selectedPin = null;

    // --- existing pins

    public void AddPinOnMap(BaseGameplayPin pin) => AddOrReplace(gameplayPins, pin);

    public void AddPinOnNeedingDoFeedback(BaseGameplayPin pin) => AddOrReplace(pinsNeedingDoFeedback, pin);

    public void AddPinOnNeedingPosition(BaseGameplayPin pin) => AddOrReplace(pinsNeedingPosition, pin);

    /// <summary>Adds a pin, or replaces the one with the same id.</summary>
    static void AddOrReplace(List<BaseGameplayPin> pins, BaseGameplayPin pin)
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

    /// <param name="ignoreEnabled">True to include pins that aren't unlocked.</param>
    public BaseGameplayPin? GetPinOnMap(string pinId, bool ignoreEnabled = false) =>
        gameplayPins.Find(pin => pin.gameplayPinData.id == pinId && (ignoreEnabled || pin.gameplayPinSaveData.pinState == PinGameplayState.ENABLED));

    /// <param name="pinGameplayState">NONE for any state.</param>
    public List<BaseGameplayPin> GetAmountPinType(MapPinType mapPinType, PinGameplayState pinGameplayState) => gameplayPins.FindAll(pin =>
        pin.gameplayPinData.mapPinType == mapPinType && (pinGameplayState == PinGameplayState.NONE || pin.gameplayPinSaveData.pinState == pinGameplayState));

    public BaseGameplayPin? GetAnyPinByType(MapPinType mapPinType) => GetAmountPinType(mapPinType, PinGameplayState.ENABLED).FirstOrDefault();

    public List<BaseGameplayPin> GetAvailablePins() => gameplayPins.FindAll(pin => pin.gameplayPinData.enableOnMap && CanShow(pin));

    /// <summary>Returns the unlocked pin that was updated last.</summary>
    public BaseGameplayPin? GetLastPinOnMap() =>
        WithState(gameplayPins, PinGameplayState.ENABLED).MaxBy(static pin => pin.gameplayPinSaveData.lastUpdateDate ?? DateTime.MinValue);

    /// <summary>Returns the player's current progression pin: the last unlocked pin of the main trail, or the first locked one if none is unlocked.</summary>
    public BaseGameplayPin? GetLastProgressionPinOnMap()
    {
        var trail = gameplayPins.FindAll(static pin => pin.gameplayPinData.IsMainTrail());
        return WithState(trail, PinGameplayState.ENABLED).MaxBy(static pin => pin.gameplayPinData.progressionPinNumber)
            ?? WithState(trail, PinGameplayState.BLOCKED).MinBy(static pin => pin.gameplayPinData.progressionPinNumber)
            ?? GetLastPinOnMap();
    }

    static IEnumerable<BaseGameplayPin> WithState(List<BaseGameplayPin> pins, PinGameplayState state) =>
        pins.Where(pin => pin.gameplayPinSaveData.pinState == state);

    /// <summary>Hides all pins except the selected one, or shows them again. A selected Big 5 pin is hidden too, because its picture takes its place.</summary>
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

    // --- saved state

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
