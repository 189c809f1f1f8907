namespace Vantor;

public sealed class CollectionBadge : BuildingBadge
{
    public override string Building => "collection";

    public override void AddTests(SceneObject panel) => panel.Add<CollectionHasItemNotificationComponent>(static test => (test.notificationIndicatorType, test.icon) = (NotificationIndicatorType.COLLECTION, "star_white"));
}

/// <summary>The player has what a set lacks.</summary>
public class CollectionHasItemNotificationComponent : BuildingBaseNotificationComponent
{
    public override bool CheckActiveNotification() => Show([.. NotificationHelper.GetItemsPlaceableOnCollections().OrderByDescending(static item => item.Kind.IsBig5())]);
}

public sealed class GalleryBadge : BuildingBadge
{
    public override string Building => "gallery";

    public override void AddTests(SceneObject panel)
    {
        panel.Add<GalleryCityVisitNotificationComponent>(static test => (test.isVisitNotification, test.notificationIndicatorType) = (true, NotificationIndicatorType.EXCLAMATION));
        panel.Add<GalleryItemWithMoreNWNotificationComponent>(static test => test.icon = "net_worth");
    }
}

/// <summary>The neighbour's gallery hasn't been seen yet.</summary>
public class GalleryCityVisitNotificationComponent : BuildingBaseNotificationComponent
{
    public override bool CheckActiveNotification()
    {
        thing = "gallery";
        return !Player.cityVisit.hasVisitedGallery;
    }
}

/// <summary>A find would be worth more on show than one that stands there.</summary>
public class GalleryItemWithMoreNWNotificationComponent : BuildingBaseNotificationComponent
{
    public override bool CheckActiveNotification() =>
        Containers.Get<RuntimeGalleryScriptable>().Data.playerGalleryData is { } gallery
            && gallery.CheckItemWithMoreNetworth(Player.playerInventory, out _, seen: Containers.Get<RuntimeOneTimeNotificationsScriptable>().Data.galleryItems);
}
