namespace Vantor.RuntimeData;

/// <summary>A player's progress in the tutorial.</summary>
[PlayerRecord("PlayerTutorialData", IsSentWithResponses = true)]
public class PlayerTutorialData
{
    public TutorialStageType currentTutorial;
    public List<TutorialStageData> tutorialStages = [];
    public List<TutorialFreeChargeData> tutorialFreeCharge = [];

    /// <summary>Always true, because the tutorial can't be switched off.</summary>
    [JsonIgnore]
    public bool enableFTUE => true;

    /// <summary>Returns the player's progress in one stage of the tutorial. If there are several entries, the last one counts.
    /// If there is none, adds one.</summary>
    public TutorialStageData GetTutorialStageData(TutorialStageType stage)
    {
        // This is called in every frame. Unlike FindLast with a lambda, a loop doesn't allocate memory.
        for (var index = tutorialStages.Count - 1; index >= 0; index--)
            if (tutorialStages[index].tutorialStage == stage)
                return tutorialStages[index];

        var newEntry = new TutorialStageData { tutorialStage = stage };
        tutorialStages.Add(newEntry);
        return newEntry;
    }

    /// <summary>Returns whether the player has used an action that is free the first time. If there are several entries, the last one counts.
    /// If there is none, adds one.</summary>
    public TutorialFreeChargeData GetTutorialFreeChargeData(TutorialFreeChargeType freeAction)
    {
        for (var index = tutorialFreeCharge.Count - 1; index >= 0; index--)
            if (tutorialFreeCharge[index].ftueFreeId == freeAction)
                return tutorialFreeCharge[index];

        var newEntry = new TutorialFreeChargeData { ftueFreeId = freeAction };
        tutorialFreeCharge.Add(newEntry);
        return newEntry;
    }

    public bool CheckTutorialHasCompleted(TutorialStageType stage) => GetTutorialStageData(stage).hasComplete;

    public bool CheckFreeCostTutorialHasUsed(TutorialFreeChargeType freeAction) => GetTutorialFreeChargeData(freeAction).used;

    /// <summary>Checks whether an action costs nothing.
    /// The first use is free while the player hasn't completed the tutorial stage that explains the action.</summary>
    public bool IsFree(TutorialStageType stage, TutorialFreeChargeType freeAction) =>
        !CheckTutorialHasCompleted(stage) && !CheckFreeCostTutorialHasUsed(freeAction);

    public void SetTutorialStageHasComplete(TutorialStageType stage) => GetTutorialStageData(stage).hasComplete = true;

    public bool IsCurrentTutorial(TutorialStageType stage) => currentTutorial == stage;

    public bool HasCurrentTutorial() => currentTutorial != TutorialStageType.None;
}
