namespace Vantor.SettingsData;

/// <summary>What stands around each car in the haul shop.</summary>
public class SettingsHaulShopExtraCarsElementsData : BaseData
{
    public Dictionary<string, HaulShopExtraSettingsData> extraCarElementsDictionary = [];

    /// <summary>None for a car that stands alone.</summary>
    public HaulShopExtraSettingsData? GetCar(string carId) => extraCarElementsDictionary.GetValueOrDefault(carId);
}

public class HaulShopExtraSettingsData
{
    public List<ExtraElement> extraElermentsList = [];
}
