namespace Vantor.RuntimeData;

/// <summary>One skin that a player owns.</summary>
public class SkinData : SkinBaseData
{
    public DateTime acquisitionDate;

    /// <summary>Looked up by the id.</summary>
    [JsonIgnore] public SettingsSkinData? settingsSkinData;
}
