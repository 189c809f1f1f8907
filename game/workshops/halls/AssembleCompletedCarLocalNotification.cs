using static Vantor.LocalNotificationType;

namespace Vantor;

/// <summary>Schedules the system notifications that tell the player when a vehicle in one of the halls is finished.</summary>
public sealed class AssembleCompletedCarLocalNotification() : LocalNotificationTriggerComponent(
    EndpointType.GetAssembleInfo, EndpointType.PostAssembleStart, EndpointType.PostAssembleHurryUp,
    EndpointType.PostAssembleCollectItem, EndpointType.PostAssembleSellFrame)
{
    protected override void CheckActiveNotification()
    {
        for (var hall = FrameType.VEHICLE; hall < FrameType.LENGTH; hall++)
            foreach (var slot in RuntimeAssembleScriptable.GetHall(hall).Data.slots ?? [])
                if (slot.HasItem() && slot.assembleEndTime > ServerNow)
                    SendNotification(LocalNotificationFactory.AssembleCompletedCarNotification(slot, hall));
                else
                    CancelNotification(ASSEMBLE_COMPLETED_CAR, VehicleHallNotificationExtensions.GetVehicleFinishedNotificationId(slot, hall));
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
