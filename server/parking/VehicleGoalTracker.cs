namespace Vantor.Server;

/// <summary>Updates goals about the number of vehicles that the player has in the storage, on parking spots and in the league.</summary>
public sealed class VehicleGoalTracker : GoalTracker
{
    public VehicleGoalTracker()
    {
        MeasureValue(MissionType.OWN_X_VEHICLES, static goal => GetOwnedVehicles(goal).Count());
        MeasureValue(BigTaskType.OWN_N_VEHICLES_TYPE_X, static goal => CountRequiredVehicles(goal, GetOwnedVehicles(goal)));
        MeasureValue(MissionType.OWN_X_VEHICLES_TYPE_Y_HOUSE, static goal => CountRequiredVehicles(goal, GetParkedVehicles(goal)));
        MeasureValue(MissionType.OWN_X_VEHICLES_TYPE_Y_GARAGE, static goal => CountRequiredVehicles(goal, GetParkedVehicles(goal)));
    }

    /// <summary>Counts the vehicles of the type that the goal names, such as cars or boats.</summary>
    static int CountRequiredVehicles(Goal goal, IEnumerable<ItemData> vehicles) => vehicles.Count(vehicle => goal.AcceptsValue(vehicle.GetFrameType()));

    static IEnumerable<ItemData> GetOwnedVehicles(Goal goal)
    {
        var storedItems = goal.Player.GetReadOnly<PlayerInventoryData>().itemsData;
        var itemsInLeague = goal.Player.GetReadOnly<PlayerLeagueRecord>().shown.Select(static slot => slot.item!);
        return GetParkedVehicles(goal).Concat(SelectVehicles(goal, storedItems)).Concat(SelectVehicles(goal, itemsInLeague));
    }

    static IEnumerable<ItemData> GetParkedVehicles(Goal goal)
    {
        var parkingSpots = goal.Player.GetReadOnly<PlayerCityData>().parkingSpotsSaveData;
        return SelectVehicles(goal, parkingSpots.Select(static spot => spot.vehicle).OfType<RuntimeItemData>());
    }

    /// <summary>Returns the item types of all vehicles among the items.</summary>
    static IEnumerable<ItemData> SelectVehicles(Goal goal, IEnumerable<RuntimeItemData> items)
    {
        var allItemTypes = goal.Settings.Get<DatabaseItemsScriptable>();
        return items.Select(item => allItemTypes.GetItemById(item.itemConfigId)?.Data).OfType<ItemData>()
            .Where(static itemType => itemType.itemType == ItemType.ASSEMBLED_ITEM);
    }
}
