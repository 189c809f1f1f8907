namespace Vantor.SettingsData;

/// <summary>All surveys. If the player can choose several, the first one is shown.</summary>
public class SettingsSurveyData : BaseData
{
    public List<SurveyData> surveys = [];
}
