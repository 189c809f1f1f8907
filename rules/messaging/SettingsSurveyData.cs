namespace Vantor.SettingsData;

/// <summary>The settings of all surveys. If several are open to the player, the first one is shown.</summary>
public class SettingsSurveyData : BaseData
{
    public List<SurveyData> surveys = [];
}
