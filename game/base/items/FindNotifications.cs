namespace Vantor;

public static class FindNotifications
{
    extension(LocalNotificationFactory)
    {
        /// <summary>A find is ready in one of the places of a building. Legends have words of their own.</summary>
        public static LocalNotificationSettings MakeForFind(LocalNotificationType kind, string id, DateTime? endTime, RuntimeItemData? item, string area)
        {
            if (item is not null)
                Containers.Get<DatabaseItemsScriptable>().AdjustItemReference(item);
            return LocalNotificationFactory.Make(kind, id, endTime is { } end ? LocalNotificationFactory.ToLocal(end) : LocalNotificationFactory.Now, item?.Kind.rarity == Rarity.LEGENDARY ? $"{area}_legendary_notification" : $"{area}_notification");
        }
    }
}
