namespace Vantor.Server;

/// <summary>Adds parked vehicles to the cities of made-up players.</summary>
public sealed class ParkingCityVisitBuilder : ICityVisitBuilder
{
    public void AddTo(VisitCityData visit, Player other) { }

    public void AddTo(VisitCityData visit, BotPlayer person, Settings settings, DateTime now)
    {
        var status = new PlayerStatusData { level = person.GetLevel(now) };
        var vehicles = settings.Get<DatabaseItemsScriptable>().Containers.Select(static one => one.Data)
            .Where(static one => one.itemType == ItemType.ASSEMBLED_ITEM).ToArray();
        foreach (var spot in settings.Get<SettingsCityParkingSpotsScriptable>().Data.parkingSpotsData)
            if (status.CheckRequirements(spot.requirements))
            {
                var vehicle = new RuntimeItemData { itemConfigId = person.GetRandom(spot.id)
                    .Pick(Array.FindAll(vehicles, one => one.GetFrameType() == spot.type)).id };
                ItemFactory.Initialize(vehicle, settings, default);
                vehicle.playerItemId = $"{person.Id}_{spot.id}";
                visit.playerCity.parkingSpotsSaveData.Add(new() { id = spot.id, vehicle = vehicle });
            }
    }
}
