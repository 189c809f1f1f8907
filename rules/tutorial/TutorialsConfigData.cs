namespace Vantor.SettingsData;

/// <summary>Settings for the tutorial: its stages, their order, and the items and auctions in them.</summary>
public class TutorialsConfigData : BaseData
{
    public TutorialRemoteValues tutorialValues = new();
    public List<TutorialIgnoreStepList> tutorialsIgnoredSteps = [];
    public List<TutorialGroupOrder> tutorialsOrder = [];
    public List<TutorialEntryConfig> tutorials = [];
    public TutorialTips tutorialTips = new();

    /// <summary>The version of the tutorial that is sent to analytics with each completed step.</summary>
    public string onboardingVersion = "1.0";

    public void Initialize()
    {
        RemoveUnknownStages();
        AddGroupForOtherStages();
    }

    /// <summary>Removes the stages that this version of the game doesn't know. Their names were read as the stage None.</summary>
    void RemoveUnknownStages()
    {
        tutorials.RemoveAll(static entry => entry.id == TutorialStageType.None);
        tutorialsIgnoredSteps.RemoveAll(static entry => entry.id == TutorialStageType.None);
        foreach (var group in tutorialsOrder)
            group.tutorialOrderList.RemoveAll(static stage => stage == TutorialStageType.None);
    }

    /// <summary>Puts all stages that belong to no group into an additional group at the end, because only stages in a group can start.</summary>
    void AddGroupForOtherStages()
    {
        var groupedStages = tutorialsOrder.SelectMany(static group => group.tutorialOrderList).ToHashSet();
        var otherEntries = tutorials.Where(entry => !groupedStages.Contains(entry.id)).OrderBy(static entry => entry.order);
        var otherStages = otherEntries.Select(static entry => entry.id).Distinct().ToList();
        if (otherStages.Count > 0)
            tutorialsOrder.Add(new() { tutorialOrderList = otherStages });
    }

    /// <summary>Returns the settings of a stage, or null if there are none. If there are several entries, returns the last one.</summary>
    TutorialEntryConfig? FindEntry(TutorialStageType stage)
    {
        for (var index = tutorials.Count - 1; index >= 0; index--)
            if (tutorials[index].id == stage)
                return tutorials[index];
        return null;
    }

    public bool IsTutorialEnabled(TutorialStageType stage) => FindEntry(stage) is { enabled: true };

    public bool IsStepEnabled(TutorialStageType stage, string stepName)
    {
        var ignoredSteps = tutorialsIgnoredSteps.FindLast(entry => entry.id == stage)?.ignoreSteps ?? [];
        return !ignoredSteps.Contains(stepName);
    }

    public TutorialVersionType GetTutorialVersion(TutorialStageType stage) => FindEntry(stage)?.version ?? TutorialVersionType.V1;
}
