using static Vantor.LocalNotificationType;

namespace Vantor;

/// <summary>Schedules the system notifications that tell the player when a vehicle in one of the halls is finished.</summary>
public sealed class AssembleCompletedCarLocalNotification() : LocalNotificationTriggerComponent(
    EndpointType.GetAssembleInfo, EndpointType.PostAssembleStart, EndpointType.PostAssembleHurryUp,
    EndpointType.PostAssembleCollectItem, EndpointType.PostAssembleSellFrame)
{
    protected override void CheckActiveNotification()
    {
        // each type of vehicle has its own hall
        for (var vehicleType = FrameType.VEHICLE; vehicleType < FrameType.LENGTH; vehicleType++)
            foreach (var slot in RuntimeAssembleScriptable.GetHall(vehicleType).Data.slots ?? [])
                ScheduleOrCancelNotification(slot, vehicleType);
    }

    /// <summary>Schedules a notification for the end of the assembly in a slot. Cancels the slot's notification if nothing is being assembled there.</summary>
    static void ScheduleOrCancelNotification(AssembleSlot slot, FrameType vehicleType)
    {
        var isAssembling = slot.HasItem() && slot.assembleEndTime > ServerNow;
        if (isAssembling)
            SendNotification(LocalNotificationFactory.AssembleCompletedCarNotification(slot, vehicleType));
        else
            CancelNotification(ASSEMBLE_COMPLETED_CAR, VehicleHallNotificationExtensions.GetVehicleFinishedNotificationId(slot, vehicleType));
    }
}

public static class VehicleHallNotificationExtensions
{
    extension(LocalNotificationFactory)
    {
        public static LocalNotificationSettings AssembleCompletedCarNotification(AssembleSlot slot, FrameType frameType) =>
            LocalNotificationFactory.CreateItemNotification(ASSEMBLE_COMPLETED_CAR,
                GetVehicleFinishedNotificationId(slot, frameType), slot.assembleEndTime, slot.frame, "assemble");
    }

    /// <summary>Returns the notification's id. The slot number alone isn't unique, because each hall has a slot 1.</summary>
    public static string GetVehicleFinishedNotificationId(AssembleSlot slot, FrameType vehicleType) =>
        vehicleType == FrameType.VEHICLE ? $"{slot.slotNumber}" : $"{vehicleType}{slot.slotNumber}";
}
