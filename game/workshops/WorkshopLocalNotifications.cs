using static Vantor.LocalNotificationType;

namespace Vantor;

/// <summary>Schedules the system notifications that tell the player when a workshop has finished an item.</summary>
public abstract class WorkshopLocalNotification(LocalNotificationType kind, params EndpointType[] endpoints) : LocalNotificationTriggerComponent(endpoints)
{
    protected abstract IEnumerable<WorkshopSlotData> FindSlots();

    protected abstract LocalNotificationSettings CreateNotification(WorkshopSlotData slot);

    protected override void CheckActiveNotification()
    {
        foreach (var slot in FindSlots())
            if (slot.HasItem() && slot.endTime > ServerNow)
                SendNotification(CreateNotification(slot));
            else
                CancelNotification(kind, $"{slot.slotNumber}");
    }
}

public sealed class CleaningItemCompletedLocalNotification() : WorkshopLocalNotification(CLEANING_ITEM_COMPLETED,
    EndpointType.GetCleaningInfo, EndpointType.PostAddItemCleaning, EndpointType.PostHurryUpCleaning, EndpointType.PostCollectCleaning)
{
    protected override IEnumerable<WorkshopSlotData> FindSlots() => GameData.Laundry.slots;

    protected override LocalNotificationSettings CreateNotification(WorkshopSlotData slot) => LocalNotificationFactory.CleaningItemCompletedNotification(slot);
}

public sealed class RepairShopItemCompletedLocalNotification() : WorkshopLocalNotification(REPAIR_SHOP_ITEM_COMPLETED,
    EndpointType.GetRepairShopInfo, EndpointType.PostItemToRepairShop,
    EndpointType.PostRepairHurryUpItem, EndpointType.PostRepairResult, EndpointType.PostRepairCollectItem)
{
    protected override IEnumerable<WorkshopSlotData> FindSlots() => GameData.RepairShop.slots;

    protected override LocalNotificationSettings CreateNotification(WorkshopSlotData slot) =>
        LocalNotificationFactory.RepairShopItemCompletedNotification(slot);
}

public sealed class CollegeItemCompletedLocalNotification() : WorkshopLocalNotification(COLLEGE_ITEM_COMPLETED,
    EndpointType.GetCollegeInfo, EndpointType.PostItemToCollege,
    EndpointType.PostCollegeHurryUpItem, EndpointType.PostCollegeRetry, EndpointType.PostCollegeCollectItem)
{
    protected override IEnumerable<WorkshopSlotData> FindSlots() => GameData.College.slots;

    protected override LocalNotificationSettings CreateNotification(WorkshopSlotData slot) => LocalNotificationFactory.CollegeItemCompletedNotification(slot);
}

public static class WorkshopNotificationExtensions
{
    extension(LocalNotificationFactory)
    {
        public static LocalNotificationSettings CleaningItemCompletedNotification(WorkshopSlotData slot) =>
            CreateNotification(CLEANING_ITEM_COMPLETED, slot, "cleaning");

        public static LocalNotificationSettings RepairShopItemCompletedNotification(WorkshopSlotData slot) =>
            CreateNotification(REPAIR_SHOP_ITEM_COMPLETED, slot, "repair_shop");

        public static LocalNotificationSettings CollegeItemCompletedNotification(WorkshopSlotData slot) =>
            CreateNotification(COLLEGE_ITEM_COMPLETED, slot, "college");
    }

    static LocalNotificationSettings CreateNotification(LocalNotificationType kind, WorkshopSlotData slot, string textKey) =>
        LocalNotificationFactory.CreateItemNotification(kind, $"{slot.slotNumber}", slot.endTime, slot.item, textKey);
}
