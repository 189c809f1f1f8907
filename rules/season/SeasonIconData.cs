namespace Vantor.SettingsData;

/// <summary>An icon of the season pass.</summary>
public class SeasonIconData
{
    public bool enable;
    public string iconAddressableId = "";
    public string localizationId = "";
}
