namespace Vantor.SettingsData;

/// <summary>The asset addresses of the models for trash and boxes in a storage unit.</summary>
public class ItemModelsData : BaseData
{
    public List<string> trashItemAddresses = [];
    public Dictionary<BoxType, List<string>> boxTypesAddresses = [];

    /// <summary>The asset address of the box model that is shown while the player opens a box.</summary>
    public string boxAnimationAddress = "";
}
