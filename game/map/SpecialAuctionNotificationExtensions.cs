namespace Vantor;

/// <summary>Creates the operating system's notification that announces a special auction.</summary>
public static class SpecialAuctionNotificationExtensions
{
    extension(LocalNotificationFactory)
    {
        public static LocalNotificationSettings SpecialAuctiuonOpenLocalNotification(string auctionId, DateTime start, DateTime end)
        {
            var notification = LocalNotificationFactory.CreateNotification(LocalNotificationType.SPECIAL_AUCTION_OPEN,
                auctionId, LocalNotificationFactory.ToLocalTime(start), "special_auction_notification");
            notification.text = string.Format(notification.text, HelperConvertAndFormat.TimeSpanToTimeText(end - start));
            return notification;
        }
    }
}
