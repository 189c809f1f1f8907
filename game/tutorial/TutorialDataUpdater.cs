namespace Vantor.Tutorial;

/// <summary>Marks tutorials as completed that the server has counted as completed. Others stay completed if only this device has stored that.</summary>
sealed class TutorialDataUpdater : PlayerDataUpdater<PlayerTutorialData>
{
    protected override void Update(PlayerTutorialData record)
    {
        var own = DataContainers.Get<RuntimePlayerDataScriptable>().Data.playerTutorials;
        foreach (var stage in record.tutorialStages)
            if (stage.hasComplete)
                own.SetTutorialStageHasComplete(stage.tutorialStage);
        own.tutorialFreeCharge = record.tutorialFreeCharge;
    }
}
