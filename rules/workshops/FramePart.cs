namespace Vantor;

/// <summary>A number of parts of one kind, which a vehicle frame either needs or already has.</summary>
public class FramePart
{
    public string itemConfigId = "";
    public int amount;

    /// <summary>The settings of the part, found by its id.</summary>
    [JsonIgnore]
    public SettingsItemScriptable? itemConfig;
}
