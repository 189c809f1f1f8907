namespace Vantor;

/// <summary>A number of parts of one kind. A frame either needs them or already has them.</summary>
public class FramePart
{
    public string itemConfigId = "";
    public int amount;

    /// <summary>The settings of the part, found by its id.</summary>
    [JsonIgnore] public SettingsItemScriptable? itemConfig;
}
