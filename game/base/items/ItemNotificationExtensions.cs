namespace Vantor;

public static class ItemNotificationExtensions
{
    extension(LocalNotificationFactory)
    {
        /// <summary>
        /// Creates a notification about an item in a building's slot, for example that it is repaired or that there is an offer for it. The notification has a
        /// special text if the item is legendary.
        /// </summary>
        public static LocalNotificationSettings CreateItemNotification(LocalNotificationType notificationType,
            string notificationId, DateTime? endTime, RuntimeItemData? item, string textPrefix)
        {
            if (item is not null)
                GameData.Items.AdjustItemReference(item);
            return LocalNotificationFactory.CreateNotification(notificationType, notificationId,
                endTime is { } end ? LocalNotificationFactory.ToLocalTime(end) : LocalNotificationFactory.LocalNow,
                item?.Definition.rarity == Rarity.LEGENDARY ? $"{textPrefix}_legendary_notification" : $"{textPrefix}_notification");
        }
    }
}
