namespace Vantor.RuntimeData;

/// <summary>One haul car of a player.</summary>
public class CarData
{
    public string haulShopCarConfigId = "";

    /// <summary>How many items it takes; 0 means not bought.</summary>
    public int slots;
    public DateTime aquisitionDate;

    /// <summary>Linked when the record is merged.</summary>
    [JsonIgnore] public SettingsCarData? settingsCarData;

    [JsonIgnore] public bool hasPurchased => slots > 0;
}
