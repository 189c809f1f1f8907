namespace Vantor.RuntimeData;

/// <summary>How far a player is in the first-time experience.</summary>
[PlayerRecord("PlayerTutorialData", JoinsAnswers = true)]
public class PlayerTutorialData
{
    public TutorialStageType currentTutorial;
    public List<TutorialStageData> tutorialStages = [];
    public List<TutorialFreeChargeData> tutorialFreeCharge = [];

    /// <summary>The lessons can't be switched off for a player.</summary>
    [JsonIgnore] public bool enableFTUE => true;

    /// <summary>A stage's own record; of two the later one counts. Whoever asks for one that isn't there leaves it behind.</summary>
    public TutorialStageData GetTutorialStageData(TutorialStageType stage)
    {
        // asked in every frame: an index makes no garbage
        for (var index = tutorialStages.Count - 1; index >= 0; index--)
            if (tutorialStages[index].tutorialStage == stage)
                return tutorialStages[index];
        var record = new TutorialStageData { tutorialStage = stage };
        tutorialStages.Add(record);
        return record;
    }

    public TutorialFreeChargeData GetTutorialFreeChargeData(TutorialFreeChargeType kind)
    {
        for (var index = tutorialFreeCharge.Count - 1; index >= 0; index--)
            if (tutorialFreeCharge[index].ftueFreeId == kind)
                return tutorialFreeCharge[index];
        var record = new TutorialFreeChargeData { ftueFreeId = kind };
        tutorialFreeCharge.Add(record);
        return record;
    }

    public bool CheckTutorialHasCompleted(TutorialStageType stage) => GetTutorialStageData(stage).hasComplete;
    public bool CheckFreeCostTutorialHasUsed(TutorialFreeChargeType kind) => GetTutorialFreeChargeData(kind).used;

    /// <summary>Whether something costs nothing: the player has neither learnt it nor had it for nothing.</summary>
    public bool IsFree(TutorialStageType lesson, TutorialFreeChargeType kind) => !CheckTutorialHasCompleted(lesson) && !CheckFreeCostTutorialHasUsed(kind);

    public void SetTutorialStageHasComplete(TutorialStageType stage) => GetTutorialStageData(stage).hasComplete = true;

    public bool IsCurrentTutorial(TutorialStageType stage) => currentTutorial == stage;
    public bool HasCurrentTutorial() => currentTutorial != TutorialStageType.None;
}
