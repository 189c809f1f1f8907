namespace Vantor.Server;

/// <summary>Updates goals about the number of vehicles that the player has in the storage, on parking spots and in the league.</summary>
public sealed class VehicleGoalTracker : GoalTracker
{
    public VehicleGoalTracker()
    {
        MeasureValue(MissionType.OWN_X_VEHICLES, static goal => GetOwnedVehicles(goal).Count());
        MeasureValue(BigTaskType.OWN_N_VEHICLES_TYPE_X, static goal => GetOwnedVehicles(goal).Count(kind => goal.AcceptsValue(kind.GetFrameType())));
        MeasureValue(MissionType.OWN_X_VEHICLES_TYPE_Y_HOUSE, static goal => GetParkedVehicles(goal).Count(kind => goal.AcceptsValue(kind.GetFrameType())));
        MeasureValue(MissionType.OWN_X_VEHICLES_TYPE_Y_GARAGE, static goal => GetParkedVehicles(goal).Count(kind => goal.AcceptsValue(kind.GetFrameType())));
    }

    static IEnumerable<ItemData> GetParkedVehicles(Goal goal) =>
        SelectVehicles(goal, goal.Player.GetReadOnly<PlayerCityData>().parkingSpotsSaveData.Select(static spot => spot.vehicle).OfType<RuntimeItemData>());

    static IEnumerable<ItemData> GetOwnedVehicles(Goal goal) => GetParkedVehicles(goal)
        .Concat(SelectVehicles(goal, goal.Player.GetReadOnly<PlayerInventoryData>().itemsData))
        .Concat(SelectVehicles(goal, goal.Player.GetReadOnly<PlayerLeagueRecord>().shown.Select(static slot => slot.item!)));

    static IEnumerable<ItemData> SelectVehicles(Goal goal, IEnumerable<RuntimeItemData> items) => items
        .Select(item => goal.Settings.Get<DatabaseItemsScriptable>().GetItemById(item.itemConfigId)?.Data).OfType<ItemData>()
        .Where(static kind => kind.itemType == ItemType.ASSEMBLED_ITEM);
}
