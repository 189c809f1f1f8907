namespace Vantor.Server;

/// <summary>Adds parked vehicles to the cities of made-up players.</summary>
public sealed class ParkedVehicleCityVisitBuilder : ICityVisitBuilder
{
    public void AddToVisitedCity(VisitCityData visit, Player cityOwner) { }

    public void AddToVisitedCity(VisitCityData visit, BotPlayer cityOwner, Settings settings, DateTime now)
    {
        var status = new PlayerStatusData { level = cityOwner.GetLevel(now) };
        var vehicles = settings.Get<DatabaseItemsScriptable>().RecordContainers.Select(static vehicleType => vehicleType.Data)
            .Where(static vehicleType => vehicleType.itemType == ItemType.ASSEMBLED_ITEM).ToArray();
        foreach (var spot in settings.Get<SettingsCityParkingSpotsScriptable>().Data.parkingSpotsData)
            if (status.CheckRequirements(spot.requirements))
            {
                var vehicle = new RuntimeItemData
                {
                    itemConfigId = cityOwner.GetRandom(spot.id)
                        .Pick(Array.FindAll(vehicles, vehicleType => vehicleType.GetFrameType() == spot.type)).id,
                };
                ItemFactory.InitializeNewItem(vehicle, settings, default);
                vehicle.playerItemId = $"{cityOwner.Id}_{spot.id}";
                visit.playerCity.parkingSpotsSaveData.Add(new() { id = spot.id, vehicle = vehicle });
            }
    }
}
