namespace Vantor.SettingsData;

/// <summary>One slot of a collection.</summary>
public class CollectionSlotData
{
    public int slotNumber;
    public string itemConfigId = "";

    /// <summary>Looked up by the id; none when no item has it.</summary>
    [JsonIgnore] public SettingsItemScriptable? itemConfig;
}
