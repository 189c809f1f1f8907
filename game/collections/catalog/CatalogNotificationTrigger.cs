namespace Vantor;

/// <summary>
/// The badge on the album's button. It shows the number of reward boxes to collect, and the portrait of a character whose mission needs the album.
/// </summary>
public class CatalogNotificationTrigger : NotificationWithNumberTriggerComponent
{
    const float PortraitSize = 46;

    public MissionNotificationComponent? missionNotification;

    protected override bool CheckActiveNotification()
    {
        missionNotification?.SetSideNotification(false);
        missionNotification?.CheckActiveNotification();
        return base.CheckActiveNotification();
    }

    /// <summary>Returns the number of reward boxes that the player has earned but not collected.</summary>
    protected override int GetNotificationAmount()
    {
        var catalog = GameData.Catalog;
        var foundItems = catalog.catalogSaveData?.Count(static entry => entry.itemConfig is { Data.excludeFromCatalog: false }) ?? 0;
        return GameData.Get<SettingsCatalogScriptable>().Data.milestones
            .Count(milestone => milestone.collectedAmount <= foundItems && !catalog.collectedMilestones.Contains(milestone.id));
    }

    /// <summary>Returns true once the player has earned a first reward box for found items. Until then, the album's button is hidden.</summary>
    public static bool HasEarnedBox(SceneObject button) =>
        button.Get<CatalogNotificationTrigger>() is { isActive: true } || GameData.Catalog.collectedMilestones.Count > 0;

    static void OpenAlbum() => Send(new TriggerChangePage(CollectionPageNames.CatalogPage));

    public static void AddAlbumButton(SceneObject column)
    {
        var button = column.AddScreenEdgeButton("book", new(TextTables.Catalog, "album"), OpenAlbum);
        var portraitArea = button.Object.AddChild("mission").PinAt(Anchor.Right, size: new(PortraitSize), offset: new(PortraitSize, -6));
        AddToButton<CatalogNotificationTrigger>(button, badge => badge.missionNotification = portraitArea.Add<MissionNotificationComponent>(mission =>
        {
            mission.building = MissionNotificationLocation.CATALOG;
            mission.build = _ =>
            {
                (var pin, mission.centerNotificationIcon) = CityPinFactory.CreatePortraitPin(portraitArea, OpenAlbum, PortraitSize);
                mission.centerNotification = pin.AddScaleAndFadeTransition();
            };
        }));
    }
}
