using System.Text.Json.Serialization;

namespace Vantor.RuntimeData;

/// <summary>What this device remembers of the map's pins.</summary>
public class PlayerMapLocalGameplayPinsData
{
    public List<GameplayLocalPinSaveData> mapGameplayPinsSaveData = [];

    /// <summary>The camera over the map while that stands.</summary>
    [JsonIgnore]
    public MapCameraControllerNew? mapCameraController { get; private set; }

    public void SetMapCamera(MapCameraControllerNew mapCameraController) => this.mapCameraController = mapCameraController;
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
