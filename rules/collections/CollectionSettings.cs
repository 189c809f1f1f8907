namespace Vantor.SettingsData;

public class SettingsCollectionsScriptable() : SettingsSectionScriptable<CollectionsData>("CollectionConfig");

public class SettingsGalleryScriptable() : SettingsSectionScriptable<SettingsGalleryData>("GalleryConfig");

public class SettingsCatalogScriptable() : SettingsSectionScriptable<SettingsCatalogData>("CatalogConfig")
{
    protected override void PrepareRecord(SettingsCatalogData record)
    {
        for (var index = 0; index < record.milestones.Length; index++)
            record.milestones[index].milestoneIndex = index;
    }
}
