namespace Vantor.Server;

/// <summary>The manager of a vehicle hall. Cars, aircraft and boats each have a hall of their own.</summary>
public abstract class HireableVehicleHallManager(FrameType vehicleType) : HireableManager
{
    public static HireableVehicleHallManager GetManagerOfVehicleType(FrameType vehicleType) =>
        AllManagers.OfType<HireableVehicleHallManager>().First(manager => manager.ManagedVehicleType == vehicleType);

    FrameType ManagedVehicleType => vehicleType;

    public override BaseManagerConfig GetManagerConfig(SettingsBuffsData buffSettings) => buffSettings.assembleManager.GetAssembleConfig(vehicleType)!;

    protected override bool ManagesBuilding(BuildingSaveData building) =>
        building.buildingType == BuildingType.ASSEMBLE && VehicleAssemblyEndpoints.GetFrameType(building.buildingConfigId) == vehicleType;

    protected override BaseManagerSaveData? FindSaveData(PlayerBuffs buffs, string playerBuildingId) =>
        Array.Find(buffs.assembleManager, manager => manager.id == playerBuildingId);

    protected override BaseManagerSaveData AddSaveData(PlayerBuffs buffs, string playerBuildingId)
    {
        buffs.assembleManager = [.. buffs.assembleManager, new() { id = playerBuildingId }];
        return buffs.assembleManager[^1];
    }

    protected override void ShortenWaits(Player player, ManagerDiscount manager, Settings settings, DateTime now)
    {
        var managedHalls = player.Get<VehicleHallsRecord>().places.Where(hall => hall.kind == vehicleType);
        foreach (var slot in managedHalls.SelectMany(static hall => hall.slots))
            if (slot.assembleEndTime is { } end)
                slot.assembleEndTime = manager.ShortenWaitingTime(end, now);
    }
}

public sealed class HireableCarHallManager() : HireableVehicleHallManager(FrameType.VEHICLE);

public sealed class HireableAircraftHallManager() : HireableVehicleHallManager(FrameType.AIRCRAFT);

public sealed class HireableBoatHallManager() : HireableVehicleHallManager(FrameType.WATERCRAFT);
