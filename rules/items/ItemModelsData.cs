namespace Vantor.SettingsData;

/// <summary>The models of what lies among the items of a unit.</summary>
public class ItemModelsData : BaseData
{
    public List<string> trashItemAddresses = [];
    public Dictionary<BoxType, List<string>> boxTypesAddresses = [];

    /// <summary>The box that opens for the player.</summary>
    public string boxAnimationAddress = "";
}
