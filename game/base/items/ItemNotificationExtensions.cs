namespace Vantor;

public static class ItemNotificationExtensions
{
    extension(LocalNotificationFactory)
    {
        /// <summary>Creates the notification that an item in a building's slot is ready. It has a special text if the item is legendary.</summary>
        public static LocalNotificationSettings CreateItemNotification(LocalNotificationType notificationType,
            string notificationId, DateTime? endTime, RuntimeItemData? item, string textPrefix)
        {
            if (item is not null)
                DataContainers.Get<DatabaseItemsScriptable>().AdjustItemReference(item);
            return LocalNotificationFactory.CreateNotification(notificationType, notificationId,
                endTime is { } end ? LocalNotificationFactory.ToLocalTime(end) : LocalNotificationFactory.LocalNow,
                item?.Definition.rarity == Rarity.LEGENDARY ? $"{textPrefix}_legendary_notification" : $"{textPrefix}_notification");
        }
    }
}
