namespace Vantor.Server;

/// <summary>The manager of one type of assembly hall.</summary>
public abstract class HallManager(FrameType kind) : ManagedHouse
{
    public static HallManager Of(FrameType kind) => All.OfType<HallManager>().First(hall => hall.Kind == kind);

    FrameType Kind => kind;

    public override BaseManagerConfig OfferIn(SettingsBuffsData rules) => rules.assembleManager.GetAssembleConfig(kind)!;

    protected override bool IsIn(BuildingSaveData building) => building.buildingType == BuildingType.ASSEMBLE && AssembleFamily.KindOf(building.buildingConfigId) == kind;

    protected override BaseManagerSaveData? FindIn(PlayerBuffs buffs, string playerBuildingId) => Array.Find(buffs.assembleManager, one => one.id == playerBuildingId);

    protected override BaseManagerSaveData BeginIn(PlayerBuffs buffs, string playerBuildingId)
    {
        buffs.assembleManager = [.. buffs.assembleManager, new() { id = playerBuildingId }];
        return buffs.assembleManager[^1];
    }

    protected override void Hurry(Player player, ManagerDiscount manager, Settings settings, DateTime now)
    {
        foreach (var slot in player.Get<PlayerAssemblyHalls>().places.Where(hall => hall.kind == kind).SelectMany(static hall => hall.slots))
            if (slot.assembleEndTime is { } end)
                slot.assembleEndTime = manager.Shorten(end, now);
    }
}

public sealed class CarHallManager() : HallManager(FrameType.VEHICLE);

public sealed class AircraftHallManager() : HallManager(FrameType.AIRCRAFT);

public sealed class BoatHallManager() : HallManager(FrameType.WATERCRAFT);
