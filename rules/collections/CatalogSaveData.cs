namespace Vantor.RuntimeData;

/// <summary>An item kind that the player has discovered.</summary>
public class CatalogSaveData
{
    public string itemConfigId = "";
    public DateTime addedDate;

    /// <summary>How many of its stories are unlocked.</summary>
    public int numLore;
    [JsonIgnore] public SettingsItemScriptable? itemConfig;
}
