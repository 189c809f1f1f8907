namespace Vantor.SettingsData;

/// <summary>The objects that are shown next to the cars in the car shop.</summary>
public class SettingsHaulShopExtraCarsElementsData : BaseData
{
    public Dictionary<string, HaulShopExtraSettingsData> extraCarElementsDictionary = [];

    /// <summary>Returns the objects that are shown next to this car in the car shop, or null if there are none.</summary>
    public HaulShopExtraSettingsData? GetCar(string carId) => extraCarElementsDictionary.GetValueOrDefault(carId);
}

public class HaulShopExtraSettingsData
{
    public List<ExtraElement> extraElermentsList = [];
}
