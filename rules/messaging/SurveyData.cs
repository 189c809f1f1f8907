namespace Vantor.SettingsData;

/// <summary>A survey on a website, and the reward for taking part.</summary>
public class SurveyData
{
    public string id = "";
    public bool enabled;
    public List<UrlLocalized> urlByLanguage = [];
    public RequirementData[] showWhen = [];
    public RequirementData[] hideWhen = [];
    public List<RewardValueData> rewards = [];
}
