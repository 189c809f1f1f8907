namespace Vantor.SettingsData;

public class SettingsSkinsScriptable() : SettingsSectionScriptable<SettingsSkinsData>("SkinsConfig");

/// <summary>The settings of one statue. The container's id is the statue's id.</summary>
public class SettingsStatueBuildingScriptable(string id) : SettingsScriptable<StatueBuildingData>(id);

public class SettingsSquareStatueScriptable() : SettingsSectionScriptable<SettingsSquareStatueData>("StatuesConfig")
{
    protected override SettingsSquareStatueData? ParseSection(JsonElement json)
    {
        // the settings of the squares and of all statues are in one section
        var settings = GameJson.DeserializeRejectingInvalidNulls<StatuesConfig>(json);
        return settings?.statueSquare;
    }
}
