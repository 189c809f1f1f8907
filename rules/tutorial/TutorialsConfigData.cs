namespace Vantor.SettingsData;

/// <summary>The first-time experience: what plays, in which order, and with what.</summary>
public class TutorialsConfigData : BaseData
{
    public TutorialRemoteValues tutorialValues = new();
    public List<TutorialIgnoreStepList> tutorialsIgnoredSteps = [];
    public List<TutorialGroupOrder> tutorialsOrder = [];
    public List<TutorialEntryConfig> tutorials = [];
    public TutorialTips tutorialTips = new();

    /// <summary>Reported with every finished step.</summary>
    public string onboardingVersion = "1.0";

    /// <summary>Drops what names no stage. Lessons that no group names follow after all others: each may begin as soon as its door is opened.</summary>
    public void Initialize()
    {
        tutorialsOrder.ForEach(static group => group.tutorialOrderList.RemoveAll(static stage => stage == TutorialStageType.None));
        tutorials.RemoveAll(static entry => entry.id == TutorialStageType.None);
        tutorialsIgnoredSteps.RemoveAll(static entry => entry.id == TutorialStageType.None);
        var named = tutorialsOrder.SelectMany(static group => group.tutorialOrderList).ToHashSet();
        if (tutorials.Where(entry => !named.Contains(entry.id)).OrderBy(static entry => entry.order).Select(static entry => entry.id).Distinct().ToList() is { Count: > 0 } others)
            tutorialsOrder.Add(new() { tutorialOrderList = others });
    }

    /// <summary>The later of two entries counts.</summary>
    TutorialEntryConfig? Find(TutorialStageType stage)
    {
        for (var index = tutorials.Count - 1; index >= 0; index--)
            if (tutorials[index].id == stage)
                return tutorials[index];
        return null;
    }

    public bool IsTutorialEnabled(TutorialStageType stage) => Find(stage) is { enabled: true };

    public bool IsStepEnabled(TutorialStageType stage, string stepName) =>
        tutorialsIgnoredSteps.FindLast(entry => entry.id == stage)?.ignoreSteps.Contains(stepName) != true;

    public TutorialVersionType GetTutorialVersion(TutorialStageType stage) => Find(stage)?.version ?? TutorialVersionType.V1;
}
