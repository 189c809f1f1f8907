namespace Vantor.SettingsData;

public class SettingsAssembleScriptable() : SettingsSectionScriptable<AssembleConfigData>("AssembleConfig");

public class SettingsDismantleScriptable() : SettingsSectionScriptable<SettingsDismantleData>("DismantleConfig");

public class SettingsCollegeScriptable() : SettingsSectionScriptable<SettingsCollegeData>("CollegeConfig");

public class SettingsCleaningScriptable() : SettingsSectionScriptable<SettingsCleaningData>("CleaningConfig");

public class SettingsRepairShopScriptable() : SettingsSectionScriptable<SettingsRepairShopData>("RepairshopConfig");

/// <summary>The settings of all vehicle frames. If the server's settings don't contain them, there are no frames.</summary>
public class SettingsFrameItemsConfigScriptable() : SettingsSectionScriptable<FrameItemsConfigData>("FrameItemsConfig")
{
    protected override FrameItemsConfigData ParseSection(JsonElement json) =>
        new() { frameItems = GameJson.DeserializeRejectingInvalidNulls<FrameItemData[]>(json)! };

    protected override FrameItemsConfigData GetRecordWithoutSection() => new();

    protected override void PrepareRecord(FrameItemsConfigData record) => record.SegmentItems();
}
