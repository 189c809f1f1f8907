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
            // the server sends items without their settings, which contain the rarity
            if (item is not null)
                GameData.Items.AdjustItemReference(item);

            var isLegendary = item?.Definition.rarity == Rarity.LEGENDARY;
            var textKey = isLegendary ? $"{textPrefix}_legendary_notification" : $"{textPrefix}_notification";
            var fireTime = endTime is null ? LocalNotificationFactory.LocalNow : LocalNotificationFactory.ToLocalTime(endTime.Value);
            return LocalNotificationFactory.CreateNotification(notificationType, notificationId, fireTime, textKey);
        }
    }
}
