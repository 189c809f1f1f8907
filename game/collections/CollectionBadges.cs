namespace Vantor;

public sealed class CollectionsBuildingBadge : BuildingBadge
{
    public override string BuildingIdPrefix => "collection";

    public override void AddBadgeVisibilityChecks(SceneObject badgePanel) => badgePanel.Add<CollectionHasItemNotificationComponent>(static test =>
        (test.notificationIndicatorType, test.smallBadgeIcon) = (NotificationIndicatorType.COLLECTION, "star_white"));
}

/// <summary>Shows a badge while the storage holds an item that can be placed in a collection.</summary>
public class CollectionHasItemNotificationComponent : BuildingBaseNotificationComponent
{
    public override bool CheckActiveNotification() =>
        ShowItemCount([.. NotificationHelper.GetItemsPlaceableOnCollections().OrderByDescending(static item => item.Definition.IsBig5())]);
}

public sealed class GalleryBadge : BuildingBadge
{
    public override string BuildingIdPrefix => "gallery";

    public override void AddBadgeVisibilityChecks(SceneObject badgePanel)
    {
        badgePanel.Add<GalleryCityVisitNotificationComponent>(static test =>
            (test.isVisitNotification, test.notificationIndicatorType) = (true, NotificationIndicatorType.EXCLAMATION));
        badgePanel.Add<GalleryItemWithMoreNWNotificationComponent>(static test => test.smallBadgeIcon = "net_worth");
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
    public override bool CheckActiveNotification() =>
        GameData.Galleries.playerGalleryData is { } gallery
            && gallery.CheckItemWithMoreNetworth(GameData.Inventory, out _,
                ignoredItemIds: GameData.Get<RuntimeOneTimeNotificationsScriptable>().Data.galleryItems);
}
