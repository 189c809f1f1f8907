namespace Vantor.SettingsData;

/// <summary>One slot of a collection, for one kind of item.</summary>
public class CollectionSlotData
{
    /// <summary>The number of the slot, starting at 1.</summary>
    public int slotNumber;
    public string itemConfigId = "";

    /// <summary>The settings of the item, or null if its id is unknown.</summary>
    [JsonIgnore]
    public SettingsItemScriptable? itemConfig;

    /// <summary>Returns the net worth of this slot's item, or 0 if the item is unknown.</summary>
    public int GetNetworth() => itemConfig?.Data.networth ?? 0;
}
