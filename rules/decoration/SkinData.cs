namespace Vantor.RuntimeData;

/// <summary>One skin that a player owns.</summary>
public class SkinData : SkinBaseData
{
    public DateTime acquisitionDate;

    /// <summary>The settings of the skin, found by its id.</summary>
    [JsonIgnore]
    public SettingsSkinData? settingsSkinData;
}
