namespace Vantor.RuntimeData;

/// <summary>What this device remembers of the map's pins.</summary>
public class PlayerMapLocalGameplayPinsData
{
    public List<GameplayLocalPinSaveData> mapGameplayPinsSaveData = [];

    /// <summary>The pins that stand on the map.</summary>
    [JsonIgnore] public List<BaseGameplayPin> gameplayPins = [];

    [JsonIgnore]
    public MapController? mapController { get; private set; }

    /// <summary>The camera over the map while that stands.</summary>
    [JsonIgnore]
    public MapCameraControllerNew? mapCameraController { get; private set; }

    public void SetMapController(MapController mapController) => this.mapController = mapController;

    public void SetMapCamera(MapCameraControllerNew mapCameraController) => this.mapCameraController = mapCameraController;

    public List<BaseGameplayPin> GetAvailablePins() => gameplayPins.FindAll(static pin => pin.isShow && pin.gameplayPinData.enableOnMap);

    public bool CanShowAndPlay(BaseGameplayPin pin) => pin.isShow && pin.isPlayable;

    /// <summary>The playable pin that was updated last.</summary>
    public BaseGameplayPin? GetLastPinOnMap() => In(gameplayPins, PinGameplayState.ENABLED).MaxBy(static pin => pin.gameplayPinSaveData.lastUpdateDate);

    /// <summary>Where the main trail goes on: its furthest playable pin, else its next closed one.</summary>
    public BaseGameplayPin? GetLastProgressionPinOnMap()
    {
        var trail = gameplayPins.FindAll(static pin => pin.gameplayPinData.progressionPinNumber > 0);
        return In(trail, PinGameplayState.ENABLED).MaxBy(static pin => pin.gameplayPinData.progressionPinNumber)
            ?? In(trail, PinGameplayState.BLOCKED).MinBy(static pin => pin.gameplayPinData.progressionPinNumber)
            ?? GetLastPinOnMap();
    }

    static IEnumerable<BaseGameplayPin> In(List<BaseGameplayPin> pins, PinGameplayState state) => pins.Where(pin => pin.gameplayPinSaveData.pinState == state);
}

public class GameplayLocalPinSaveData
{
    public string pinId = "";
    public PinGameplayState pinState = PinGameplayState.DISABLED;

    /// <summary>The kind's progress when it was last enabled or upgraded; null for kinds that count nothing.</summary>
    public int? countValue;
    public List<string>? specificValues = [];

    /// <summary>Which of the fixed positions of its kind it takes.</summary>
    public int? pinTypeOrder;
    public DateTime? appearedDate;
    public DateTime? enabledDate;
    public DateTime? lastUpdateDate;

    /// <summary>When it leaves the map.</summary>
    public DateTime? durationTime;

    /// <summary>It changed, and the player has not tapped it since.</summary>
    public bool newNotification;
}

public class RuntimePlayerMapGameplaysPinsScriptable : RuntimeScriptable<PlayerMapLocalGameplayPinsData>;
