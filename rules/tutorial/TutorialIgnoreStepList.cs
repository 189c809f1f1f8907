namespace Vantor.SettingsData;

/// <summary>The steps of one stage that are left out.</summary>
public class TutorialIgnoreStepList
{
    public TutorialStageType id;
    public List<string> ignoreSteps = [];
}
