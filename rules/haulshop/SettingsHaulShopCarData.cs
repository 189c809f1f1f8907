namespace Vantor.SettingsData;

/// <summary>The haul cars of the game, in the order in which the shop shows them.</summary>
public class SettingsHaulShopCarData : BaseData
{
    Dictionary<string, SettingsCarData>? carsDictionary;

    public List<SettingsCarData> cars = [];

    /// <summary>Of two cars with one id the first counts.</summary>
    public void InitializeCarDictionary() => carsDictionary ??= cars.DistinctBy(static car => car.id).ToDictionary(static car => car.id);

    public SettingsCarData? GetSettingsCarData(string carId)
    {
        InitializeCarDictionary();
        return carsDictionary!.GetValueOrDefault(carId);
    }

    public void FillSettingsCarReference(CarData? car) => car?.settingsCarData = GetSettingsCarData(car.haulShopCarConfigId);

    public List<SettingsCarData> GetCars() => cars;

    public List<string> GetAllIdCars() => [.. cars.Select(static car => car.id)];
}
