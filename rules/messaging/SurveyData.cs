namespace Vantor.SettingsData;

/// <summary>One survey on the web, and what it gives.</summary>
public class SurveyData
{
    public string id = "";
    public bool enabled;
    public List<UrlLocalized> urlByLanguage = [];
    public RequirementData[] showWhen = [];
    public RequirementData[] hideWhen = [];
    public List<RewardValueData> rewards = [];
}
