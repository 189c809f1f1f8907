namespace Vantor.SettingsData;

/// <summary>Which stages of the first-time experience play, in which order and how.</summary>
public class TutorialsConfigData : BaseData
{
    public TutorialRemoteValues tutorialValues = new();
    public List<TutorialIgnoreStepList> tutorialsIgnoredSteps = [];
    public List<TutorialGroupOrder> tutorialsOrder = [];
    public List<TutorialEntryConfig> tutorials = [];
    public TutorialTips tutorialTips = new();

    /// <summary>Reported with every finished step.</summary>
    public string onboardingVersion = "1.0";

    /// <summary>The version of a stage that plays.</summary>
    public TutorialVersionType GetTutorialVersion(TutorialStageType stage) => tutorials.Find(entry => entry.id == stage)?.version ?? TutorialVersionType.V1;
}
