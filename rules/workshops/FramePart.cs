namespace Vantor;

/// <summary>A kind of part and a number of it: that a frame needs, or that it already has.</summary>
public class FramePart
{
    public string itemConfigId = "";
    public int amount;

    /// <summary>Looked up by the id.</summary>
    [JsonIgnore] public SettingsItemScriptable? itemConfig;
}
