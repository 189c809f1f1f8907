namespace Vantor.SettingsData;

/// <summary>The section's file contains only a list. If the file is missing, there are no cars.</summary>
public class SettingsHaulShopCarScriptable() : SettingsSectionScriptable<SettingsHaulShopCarData>("HaulShopCarConfig")
{
    protected override SettingsHaulShopCarData Read(JsonElement json) => new() { cars = GameJson.ReadStrict<List<SettingsCarData>>(json)! };

    protected override SettingsHaulShopCarData GetRecordWithoutSection() => new();
}

public class SettingsHaulShopExtraScriptable() : SettingsSectionScriptable<SettingsHaulShopExtraCarsElementsData>("HaulShopExtraConfig");
