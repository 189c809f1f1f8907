namespace Vantor.RuntimeData;

/// <summary>A kind of item that the player has discovered.</summary>
public class CatalogSaveData
{
    public string itemConfigId = "";
    public DateTime addedDate;

    /// <summary>How many stories about this item are unlocked.</summary>
    public int numLore;
    [JsonIgnore] public SettingsItemScriptable? itemConfig;
}
