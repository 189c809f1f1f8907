namespace Vantor.SettingsData;

/// <summary>The surveys, the preferred one first.</summary>
public class SettingsSurveyData : BaseData
{
    public List<SurveyData> surveys = [];
}
