namespace Vantor.SettingsData;

/// <summary>The asset addresses of the models for trash and boxes in a storage unit.</summary>
public class ItemModelsData : BaseData
{
    public List<string> trashItemAddresses = [];
    public Dictionary<BoxType, List<string>> boxTypesAddresses = [];

    /// <summary>The asset address of a box model for the opening of boxes. The game doesn't use it at the moment.</summary>
    public string boxAnimationAddress = "";
}
