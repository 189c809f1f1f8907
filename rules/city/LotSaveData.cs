namespace Vantor.RuntimeData;

/// <summary>A lot that the player owns.</summary>
public class LotSaveData
{
    public string lotConfigId = "";
    public LotStatus lotStatus;
    public DateTime? endDateTime;

    /// <summary>The settings of the lot, found by its id.</summary>
    [JsonIgnore]
    public SettingsLotScriptable? settingsLotScriptable;
}
