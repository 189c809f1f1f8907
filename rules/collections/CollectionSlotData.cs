namespace Vantor.SettingsData;

/// <summary>One slot of a collection.</summary>
public class CollectionSlotData
{
    /// <summary>From 1.</summary>
    public int slotNumber;
    public string itemConfigId = "";

    /// <summary>Looked up by the id; none when no item has it.</summary>
    [JsonIgnore] public SettingsItemScriptable? itemConfig;

    /// <summary>What the kind that belongs here is worth; 0 for an unknown one.</summary>
    public int GetNetworth() => itemConfig?.Data.networth ?? 0;
}
