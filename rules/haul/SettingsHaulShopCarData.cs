namespace Vantor.SettingsData;

/// <summary>The haul cars of the game, in the order in which the shop shows them.</summary>
public class SettingsHaulShopCarData : BaseData
{
    Dictionary<string, SettingsCarData>? carsDictionary;

    public List<SettingsCarData> cars = [];

    public SettingsCarData? GetSettingsCarData(string carId) =>
        (carsDictionary ??= cars.ToDictionary(static car => car.id)).GetValueOrDefault(carId);
}
