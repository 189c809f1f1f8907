namespace Vantor.SettingsData;

/// <summary>The objects that are shown next to the cars in the car shop.</summary>
public class SettingsHaulShopExtraCarsElementsData : BaseData
{
    public Dictionary<string, HaulShopExtraSettingsData> extraCarElementsDictionary = [];

    /// <summary>Returns null if there are no objects next to this car.</summary>
    public HaulShopExtraSettingsData? GetCar(string carId) => extraCarElementsDictionary.GetValueOrDefault(carId);
}

public class HaulShopExtraSettingsData
{
    public List<ExtraElement> extraElermentsList = [];
}
