namespace Vantor;

public static class ItemNotificationExtensions
{
    extension(LocalNotificationFactory)
    {
        /// <summary>Creates a notification for an item that is ready in a building's slot. Legendary items have a text of their own.</summary>
        public static LocalNotificationSettings CreateForItem(LocalNotificationType kind, string id, DateTime? endTime, RuntimeItemData? item, string area)
        {
            if (item is not null)
                DataContainers.Get<DatabaseItemsScriptable>().AdjustItemReference(item);
            return LocalNotificationFactory.Make(kind, id, endTime is { } end ? LocalNotificationFactory.ToLocal(end) : LocalNotificationFactory.Now,
                item?.Kind.rarity == Rarity.LEGENDARY ? $"{area}_legendary_notification" : $"{area}_notification");
        }
    }
}
