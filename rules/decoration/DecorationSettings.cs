namespace Vantor.SettingsData;

public class SettingsSkinsScriptable() : SettingsSectionScriptable<SettingsSkinsData>("SkinsConfig");

/// <summary>One statue, whose id it bears.</summary>
public class SettingsStatueBuildingScriptable(string id) : SettingsScriptable<StatueBuildingData>(id);

public class SettingsSquareStatueScriptable() : SettingsSectionScriptable<SettingsSquareStatueData>("StatuesConfig")
{
    protected override SettingsSquareStatueData? Read(JsonElement json) => GameJson.ReadWhole<StatuesConfig>(json)?.statueSquare;
}
