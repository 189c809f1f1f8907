namespace Vantor.Server;

/// <summary>Adds parked vehicles to the cities of made-up players.</summary>
public sealed class ParkedVehicleCityVisitBuilder : ICityVisitBuilder
{
    public void AddToVisitedCity(VisitCityData visit, Player cityOwner) { }

    public void AddToVisitedCity(VisitCityData visit, BotPlayer cityOwner, Settings settings, DateTime now)
    {
        // the requirements of a parking spot only depend on the player's level
        var status = new PlayerStatusData { level = cityOwner.GetLevel(now) };
        var vehicleTypes = settings.Get<DatabaseItemsScriptable>().RecordContainers.Select(static itemType => itemType.Data)
            .Where(static itemType => itemType.itemType == ItemType.ASSEMBLED_ITEM).ToArray();
        foreach (var spot in settings.Get<SettingsCityParkingSpotsScriptable>().Data.parkingSpotsData)
        {
            if (!status.CheckRequirements(spot.requirements))
                continue;

            var suitableTypes = Array.FindAll(vehicleTypes, vehicleType => vehicleType.GetFrameType() == spot.type);
            var chosenType = cityOwner.GetRandom(spot.id).Pick(suitableTypes);
            var vehicle = ItemFactory.InitializeNewItem(new() { itemConfigId = chosenType.id }, settings, now: default);
            vehicle.playerItemId = $"{cityOwner.Id}_{spot.id}";
            visit.playerCity.parkingSpotsSaveData.Add(new() { id = spot.id, vehicle = vehicle });
        }
    }
}
