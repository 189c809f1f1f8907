namespace Vantor.SettingsData;

/// <summary>The settings of all cars, in the order in which the shop shows them.</summary>
public class SettingsHaulShopCarData : BaseData
{
    Dictionary<string, SettingsCarData>? carsDictionary;

    public List<SettingsCarData> cars = [];

    /// <summary>Creates the dictionary of cars by id, unless it exists already. If several cars have the same id, the first one is used.</summary>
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
