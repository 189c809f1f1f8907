namespace Vantor;

/// <summary>
/// The badge on the album's button. It shows the number of reward boxes to collect, and the portrait of a character whose mission needs the album.
/// </summary>
public class CatalogNotificationTrigger : NotificationWithNumberTriggerComponent
{
    const float PortraitSize = 46;

    public MissionNotificationComponent? missionNotification;

    /// <summary>Updates the portrait and the number. Returns whether the number is shown.</summary>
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
        var milestones = GameData.Get<SettingsCatalogScriptable>().Data.milestones;
        return milestones.Count(milestone => milestone.collectedAmount <= foundItems && !catalog.HasCollected(milestone.id));
    }

    /// <summary>Returns true once the player has earned a first reward box for found items. Until then, the album's button is hidden.</summary>
    public static bool HasEarnedBox(SceneObject button) =>
        button.Get<CatalogNotificationTrigger>() is { isActive: true } || GameData.Catalog.collectedMilestones.Count > 0;

    static void OpenAlbum() => Send(new TriggerChangePage(CollectionPageNames.CatalogPage));

    /// <summary>Adds the album's button to the buttons at the edge of the city's page. A character's portrait can appear to the right of it.</summary>
    public static void AddAlbumButton(SceneObject column)
    {
        var button = column.AddScreenEdgeButton("book", new(TextTables.Catalog, "album"), OpenAlbum);
        var portraitArea = button.Object.AddChild("mission").PinAt(Anchor.Right, size: new(PortraitSize), offset: new(PortraitSize, -6));
        AddToButton<CatalogNotificationTrigger>(button, badge => badge.missionNotification = AddMissionNotification(portraitArea));
    }

    static MissionNotificationComponent AddMissionNotification(SceneObject portraitArea) => portraitArea.Add<MissionNotificationComponent>(static mission =>
    {
        mission.building = MissionNotificationLocation.CATALOG;
        mission.build = BuildPortrait;
    });

    static void BuildPortrait(MissionNotificationComponent mission)
    {
        (var pin, mission.centerNotificationIcon) = CityPinFactory.AddPortraitPin(mission.Object, OpenAlbum, PortraitSize);
        mission.centerNotification = pin.AddScaleAndFadeTransition();
    }
}
