namespace Vantor.Server;

/// <summary>Updates goals about the number of vehicles that the player has in the storage and on parking spots.</summary>
public sealed class VehicleGoalTracker : GoalTracker
{
    public VehicleGoalTracker()
    {
        Measure(MissionType.OWN_X_VEHICLES, static goal => Parked(goal).Concat(Stored(goal)).Count());
        Measure(BigTaskType.OWN_N_VEHICLES_TYPE_X, static goal => Parked(goal).Concat(Stored(goal)).Count(kind => goal.Accepts(kind.GetFrameType())));
        Measure(MissionType.OWN_X_VEHICLES_TYPE_Y_HOUSE, static goal => Parked(goal).Count(kind => goal.Accepts(kind.GetFrameType())));
        Measure(MissionType.OWN_X_VEHICLES_TYPE_Y_GARAGE, static goal => Parked(goal).Count(kind => goal.Accepts(kind.GetFrameType())));
    }

    static IEnumerable<ItemData> Parked(Goal goal) =>
        Vehicles(goal, goal.Player.GetReadOnly<PlayerCityData>().parkingSpotsSaveData.Select(static spot => spot.vehicle).OfType<RuntimeItemData>());

    static IEnumerable<ItemData> Stored(Goal goal) => Vehicles(goal, goal.Player.GetReadOnly<PlayerInventoryData>().itemsData);

    static IEnumerable<ItemData> Vehicles(Goal goal, IEnumerable<RuntimeItemData> items) => items
        .Select(item => goal.Settings.Get<DatabaseItemsScriptable>().GetItemById(item.itemConfigId)?.Data).OfType<ItemData>()
        .Where(static kind => kind.itemType == ItemType.ASSEMBLED_ITEM);
}
