namespace Vantor.SettingsData;

/// <summary>The steps of one tutorial stage that are skipped.</summary>
public class TutorialIgnoreStepList
{
    public TutorialStageType id;
    public List<string> ignoreSteps = [];
}
