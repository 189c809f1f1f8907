namespace Vantor;

public sealed class CollectionsBuildingBadge : BuildingBadge
{
    public override string BuildingIdPrefix => "collection";

    public override void AddBadgeVisibilityChecks(SceneObject badgePanel) => badgePanel.Add<CollectionHasItemNotificationComponent>(static check =>
    {
        check.notificationIndicatorType = NotificationIndicatorType.COLLECTION;
        check.smallBadgeIcon = "star_white";
    });
}

/// <summary>Shows a badge while the storage holds an item that can be placed in a collection.</summary>
public class CollectionHasItemNotificationComponent : BuildingBaseNotificationComponent
{
    public override bool CheckActiveNotification()
    {
        // the badge shows the first item, so items of Big Five collections come first
        var placeableItems = NotificationHelper.GetItemsPlaceableOnCollections().OrderByDescending(static item => item.Definition.IsBig5());
        return TryShowItemCount([.. placeableItems]);
    }
}

public sealed class GalleryBadge : BuildingBadge
{
    public override string BuildingIdPrefix => "gallery";

    public override void AddBadgeVisibilityChecks(SceneObject badgePanel)
    {
        // in another player's city, a large badge until the player has entered the gallery
        badgePanel.Add<GalleryCityVisitNotificationComponent>(static check =>
        {
            check.isVisitNotification = true;
            check.notificationIndicatorType = NotificationIndicatorType.EXCLAMATION;
        });

        // in the player's own city, a small badge while an item in the storage would raise the gallery's net worth
        badgePanel.Add<GalleryItemWithMoreNWNotificationComponent>(static check => check.smallBadgeIcon = "net_worth");
    }
}

/// <summary>Shows a badge on the gallery of a visited city until the player has entered this gallery.</summary>
public class GalleryCityVisitNotificationComponent : BuildingBaseNotificationComponent
{
    public override bool CheckActiveNotification()
    {
        largeBadgePicture = "gallery";
        return !GameData.Player.cityVisit.hasVisitedGallery;
    }
}

/// <summary>Shows a badge while an item in the storage would raise the net worth of the player's gallery.</summary>
public class GalleryItemWithMoreNWNotificationComponent : BuildingBaseNotificationComponent
{
    public override bool CheckActiveNotification()
    {
        if (GameData.Galleries.playerGalleryData is not { } gallery)
            return false;

        // the badge doesn't appear again for items that were in the storage during the player's last visit to the gallery
        var ignoredItemIds = GameData.Get<RuntimeOneTimeNotificationsScriptable>().Data.galleryItems;
        var wouldRaiseNetworth = gallery.CheckItemWithMoreNetworth(GameData.Inventory, out _, ignoredItemIds);
        return wouldRaiseNetworth;
    }
}
