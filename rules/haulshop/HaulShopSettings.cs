namespace Vantor.SettingsData;

/// <summary>The settings of the cars that the player can buy. If the server's settings don't contain them, there are no cars.</summary>
public class SettingsHaulShopCarScriptable() : SettingsSectionScriptable<SettingsHaulShopCarData>("HaulShopCarConfig")
{
    protected override SettingsHaulShopCarData ParseSection(JsonElement json) =>
        new() { cars = GameJson.DeserializeRejectingInvalidNulls<List<SettingsCarData>>(json)! };

    protected override SettingsHaulShopCarData GetRecordWithoutSection() => new();
}

public class SettingsHaulShopExtraScriptable() : SettingsSectionScriptable<SettingsHaulShopExtraCarsElementsData>("HaulShopExtraConfig");
